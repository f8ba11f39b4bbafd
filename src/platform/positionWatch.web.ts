import { type Fix, toFix, type WatchOptions } from "./fix";

// expo-location's watch can stay silent in the browser: it confuses its own watch ids with the browser's.

const FRESH = { enableHighAccuracy: true, maximumAge: 0 };

/** The latest fix of each running watch. While one runs, Chromium answers no other request until the device moves. */
const latest = new Map<number, Fix>();

export const currentFix = async () =>
  [...latest.values()].at(-1) ??
  new Promise<Fix>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition((reading) => resolve(toFix(reading)), reject, {
      ...FRESH,
      timeout: 15_000,
    }),
  );

/** A browser reports at its own pace. */
export function watchPosition(_options: WatchOptions, onFix: (fix: Fix) => void, onError?: (error: unknown) => void) {
  const id = navigator.geolocation.watchPosition(
    (reading) => {
      const fix = toFix(reading);
      latest.set(id, fix);
      onFix(fix);
    },
    (error) => {
      // "Position unavailable" is temporary, and precedes each simulated move.
      if (error.code === error.PERMISSION_DENIED) onError?.(error);
    },
    FRESH,
  );
  return () => {
    latest.delete(id);
    navigator.geolocation.clearWatch(id);
  };
}
