export type Folder = "cache" | "document";

const keyOf = (where: Folder, name: string) => `file:${where}/${name}`;

export const readText = (where: Folder, name: string) => localStorage.getItem(keyOf(where, name));
export const writeText = (where: Folder, name: string, text: string) => localStorage.setItem(keyOf(where, name), text);
export const removeFile = (where: Folder, name: string) => localStorage.removeItem(keyOf(where, name));

export function listFiles(where: Folder, prefix: string) {
  const start = keyOf(where, "");
  return Object.keys(localStorage)
    .filter((key) => key.startsWith(start + prefix))
    .map((key) => key.slice(start.length));
}

export function removeOldFiles() {}
