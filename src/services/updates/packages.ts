import { toHex } from "@/lib/text";
import { sha256 } from "@/platform/crypto";
import {
  downloadPackage,
  freeBytes,
  listPackages,
  openPackage,
  packageSize,
  packageUri,
  removePackage,
  renamePackage,
} from "@/platform/packages";
import { type AndroidRelease, hasRoomFor, verifyDecision } from "./androidRelease.rules";
import { UpdateError } from "./updateFailure.rules";

const CHUNK_BYTES = 4 * 1024 * 1024;

const fileName = ({ versionCode }: AndroidRelease) => `Zentrova-${versionCode}.apk`;

function quietly<T>(work: () => T) {
  try {
    return work();
  } catch {
    return null; // a failed cleanup or size check must not stop the update
  }
}

export function clearPackages(keep?: AndroidRelease) {
  const names = quietly(listPackages) ?? [];
  for (const name of names) if (!keep || name !== fileName(keep)) quietly(() => removePackage(name));
}

export const hasPackage = (release: AndroidRelease) => !!quietly(() => packageSize(fileName(release)));

type Attempt = {
  id: number;
  /** False once the member has cancelled or a newer attempt has started. */
  current: () => boolean;
  onVerify: () => void;
  onProgress: (written: number, expected: number) => void;
  /** Receives a function that cancels the download, and null once the download has ended. */
  onDownload: (cancel: (() => Promise<unknown>) | null) => void;
};

async function readWhole(name: string, current: () => boolean) {
  const size = packageSize(name);
  if (!size) return null;

  const bytes = new Uint8Array(size);
  const file = openPackage(name);
  try {
    let at = 0;
    while (at < size) {
      if (!current()) throw new UpdateError("cancelled");
      const chunk = file.read(Math.min(CHUNK_BYTES, size - at));
      if (!chunk.length) return null;
      bytes.set(chunk, at);
      at += chunk.length;
      await new Promise((resolve) => setTimeout(resolve)); // lets the screen render between chunks
    }
    return bytes;
  } finally {
    file.close();
  }
}

async function digestOf(name: string, current: () => boolean) {
  try {
    const bytes = await readWhole(name, current);
    return bytes && toHex(await sha256(bytes));
  } catch (error) {
    if (error instanceof UpdateError) throw error;
    return null;
  }
}

async function isSound(name: string, release: AndroidRelease, { current, onVerify }: Attempt) {
  onVerify();
  const digest = await digestOf(name, current);
  if (!current()) throw new UpdateError("cancelled");
  return verifyDecision(release.sha256, digest) === "install";
}

async function download(url: string, name: string, { current, onProgress, onDownload }: Attempt) {
  const { status, cancel } = downloadPackage(url, name, onProgress);
  onDownload(cancel);
  const answered = await status.finally(() => current() && onDownload(null));
  if (!current() || answered === null) throw new UpdateError("cancelled");
  if (answered < 200 || answered > 299) throw new UpdateError("http", `HTTP ${answered}`);
}

/**
 * Returns the release's package, verified against its published digest. It reuses a package from an earlier download.
 */
export async function obtainPackage(release: AndroidRelease, attempt: Attempt) {
  const { apkUrl, sha256, sizeBytes } = release;
  if (!apkUrl || !sha256) throw new UpdateError("unverifiable");

  clearPackages(release);
  const name = fileName(release);
  const size = packageSize(name);
  if (size && (!sizeBytes || size === sizeBytes) && (await isSound(name, release, attempt))) return packageUri(name);
  quietly(() => removePackage(name));

  if (!hasRoomFor(sizeBytes, quietly(freeBytes))) throw new UpdateError("no-space");
  const part = `Zentrova-${release.versionCode}.${attempt.id}.part`;
  try {
    attempt.onProgress(0, 0);
    await download(apkUrl, part, attempt);
    if (!(await isSound(part, release, attempt))) throw new UpdateError("verify");
    await renamePackage(part, name);
    return packageUri(name);
  } finally {
    quietly(() => removePackage(part));
  }
}
