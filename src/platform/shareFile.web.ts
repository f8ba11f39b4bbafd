import type { TextFile } from "./shareFile";

/** In a browser the file is downloaded. */
export async function shareTextFile({ name, text, mimeType }: TextFile) {
  const href = URL.createObjectURL(new Blob([text], { type: mimeType }));
  Object.assign(document.createElement("a"), { href, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
  return true;
}
