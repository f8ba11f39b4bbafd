// For trying the update in a browser: packages are kept in memory until the page closes.
const packages = new Map<string, Uint8Array<ArrayBuffer>>();

export const packageUri = (name: string) => `memory:${name}`;
export const packageSize = (name: string) => packages.get(name)?.length ?? 0;
export const listPackages = () => [...packages.keys()];
export const removePackage = (name: string) => void packages.delete(name);
export const freeBytes = (): number | null => null;

export async function renamePackage(from: string, to: string) {
  packages.set(to, packages.get(from) ?? new Uint8Array());
  packages.delete(from);
}

export function openPackage(name: string) {
  const bytes = packages.get(name) ?? new Uint8Array();
  let at = 0;
  return {
    read(length: number): Uint8Array {
      at += length;
      return bytes.subarray(at - length, at);
    },
    close() {},
  };
}

export function downloadPackage(url: string, name: string, onProgress: (written: number, expected: number) => void) {
  const abort = new AbortController();

  async function run() {
    const answer = await fetch(url, { signal: abort.signal, cache: "no-store" });
    const expected = Number(answer.headers.get("content-length") ?? 0);
    const reader = answer.body?.getReader();
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    for (let written = 0; reader; ) {
      const { done, value } = await reader.read();
      if (done) break;
      pieces.push(value);
      written += value.length;
      onProgress(written, expected);
    }
    packages.set(name, new Uint8Array(await new Blob(pieces).arrayBuffer()));
    return answer.status;
  }

  return {
    status: run().catch((error) => {
      if (abort.signal.aborted) return null;
      throw error;
    }),
    cancel: async () => abort.abort(),
  };
}
