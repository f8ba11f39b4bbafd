import type { Fix, WatchOptions } from "@/platform/fix";

// Stands in for `platform/positionWatch`.

/** The running watches. */
export const watches = new Set<WatchOptions & { onFix: (fix: Fix) => void }>();

let here: Fix | undefined;

/** Moves the device, and tells every watch. */
export function moveTo(fix: Pick<Fix, "lat" | "lng"> & Partial<Fix>) {
  here = { heading: null, speed: null, accuracy: 5, at: Date.now(), ...fix };
  for (const { onFix } of [...watches]) onFix(here);
}

/** Rejects until the first `moveTo`. */
export const currentFix = async () => here ?? Promise.reject(new Error("No position"));

export function watchPosition(options: WatchOptions, onFix: (fix: Fix) => void) {
  const watch = { ...options, onFix };
  watches.add(watch);
  return () => void watches.delete(watch);
}
