import { Directory, File, Paths } from "expo-file-system";

export type Folder = "cache" | "document";

const folder = (name: Folder) => (name === "cache" ? Paths.cache : Paths.document);

/** Small text files for the app's own data. All functions are synchronous and may throw. */
export function readText(where: Folder, name: string) {
  const file = new File(folder(where), name);
  return file.exists ? file.textSync() : null;
}

export function writeText(where: Folder, name: string, text: string) {
  const file = new File(folder(where), name);
  file.create({ overwrite: true, intermediates: true });
  file.write(text);
}

export function removeFile(where: Folder, name: string) {
  const file = new File(folder(where), name);
  if (file.exists) file.delete();
}

export const listFiles = (where: Folder, prefix: string) =>
  new Directory(folder(where))
    .list()
    .filter((entry) => entry instanceof File && entry.name.startsWith(prefix))
    .map(({ name }) => name);

/** Deletes the files in a folder of the cache that were last changed before `time`. */
export function removeOldFiles(name: string, time: number) {
  const old = new Directory(Paths.cache, name);
  if (!old.exists) return;
  for (const entry of old.list()) {
    if (entry instanceof File && (entry.lastModified ?? time) < time) entry.delete();
  }
}
