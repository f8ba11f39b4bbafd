import { type Fix, toFix, type WatchOptions } from "./fix";

// Uses the browser's own API, since expo-location mixes up the ids of its watches and can then report nothing.

const FRESH = { enableHighAccuracy: true, maximumAge: 0 };

/**
 * The latest position of each running watch. While a watch runs, Chromium answers no other position request until the
 * device moves.
 */
const latest = new Map<number, Fix>();

export const currentFix = async () =>
  [...latest.values()].at(-1) ??
  new Promise<Fix>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition((reading) => resolve(toFix(reading)), reject, {
      ...FRESH,
      timeout: 15_000,
    }),
  );

/** Browsers ignore the requested interval. */
export function watchPosition(_options: WatchOptions, onFix: (fix: Fix) => void, onError?: (error: unknown) => void) {
  const id = navigator.geolocation.watchPosition(
    (reading) => {
      const fix = toFix(reading);
      latest.set(id, fix);
      onFix(fix);
    },
    (error) => {
      // The error "position unavailable" is temporary, and is sent before each simulated move.
      if (error.code === error.PERMISSION_DENIED) onError?.(error);
    },
    FRESH,
  );
  return () => {
    latest.delete(id);
    navigator.geolocation.clearWatch(id);
  };
}
