import { Directory, File, Paths } from "expo-file-system";
import { createDownloadResumable } from "expo-file-system/legacy";

// Downloaded packages are stored in a separate cache folder, which the system may clear.
const folder = () => new Directory(Paths.cache, "zv-updates");
const fileOf = (name: string) => new File(folder(), name);

export const packageUri = (name: string) => fileOf(name).uri;

/** The size in bytes; 0 when the package doesn't exist. */
export function packageSize(name: string) {
  const file = fileOf(name);
  return file.exists ? file.size : 0;
}

export function listPackages() {
  folder().create({ intermediates: true, idempotent: true });
  return folder()
    .list()
    .map(({ name }) => name);
}

export function removePackage(name: string) {
  const file = fileOf(name);
  if (file.exists) file.delete();
}

export const renamePackage = (from: string, to: string) => fileOf(from).move(fileOf(to));

/** Opens a package for reading in chunks. The caller must close it. */
export function openPackage(name: string) {
  const handle = fileOf(name).open();
  return { read: (length: number): Uint8Array => handle.readBytes(length), close: () => handle.close() };
}

export function freeBytes() {
  const bytes = Paths.availableDiskSpace;
  return Number.isFinite(bytes) ? bytes : null;
}

type OnProgress = (written: number, expected: number) => void;

/** `status` resolves to the response's status, or to null when the download was cancelled. */
export function downloadPackage(url: string, name: string, onProgress: OnProgress) {
  const download = createDownloadResumable(
    url,
    packageUri(name),
    { cache: false },
    ({ totalBytesWritten, totalBytesExpectedToWrite }) => onProgress(totalBytesWritten, totalBytesExpectedToWrite),
  );
  return {
    status: download.downloadAsync().then((result) => result?.status ?? null),
    cancel: () => download.cancelAsync(),
  };
}
