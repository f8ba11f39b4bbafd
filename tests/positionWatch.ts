import type { Fix, WatchOptions } from "@/platform/fix";

// Stands in for `platform/positionWatch`.

/** The running watches. */
export const watches = new Set<WatchOptions & { onFix: (fix: Fix) => void; onError?: (error: unknown) => void }>();

let here: Fix | undefined;

/** Moves the device, and tells every watch. */
export function moveTo(fix: Pick<Fix, "lat" | "lng"> & Partial<Fix>) {
  here = { heading: null, speed: null, accuracy: 5, at: Date.now(), ...fix };
  for (const { onFix } of [...watches]) onFix(here);
}

/** Rejects until the first `moveTo`. */
export const currentFix = async () => here ?? Promise.reject(new Error("No position"));

/** As when location is switched off during a drive. */
export function breakOff() {
  for (const { onError } of [...watches]) onError?.("Location services are off");
}

export function watchPosition(options: WatchOptions, onFix: (fix: Fix) => void, onError?: (error: unknown) => void) {
  const watch = { ...options, onFix, onError };
  watches.add(watch);
  return () => void watches.delete(watch);
}
