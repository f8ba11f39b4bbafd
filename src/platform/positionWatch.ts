import { Accuracy, getCurrentPositionAsync, watchPositionAsync } from "expo-location";
import { type Fix, toFix, type WatchOptions } from "./fix";

// Positions with navigation accuracy. Request the permission first, with `platform/location`.

/** A fresh position, never a cached one. */
export const currentFix = async () => toFix(await getCurrentPositionAsync({ accuracy: Accuracy.BestForNavigation }));

/**
 * Returns a function that stops the watch, which also works while the watch is starting. `onError` is called when it
 * can't start or has broken off.
 */
export function watchPosition(options: WatchOptions, onFix: (fix: Fix) => void, onError?: (error: unknown) => void) {
  let stopped = false;
  function fail(error: unknown) {
    if (!stopped) onError?.(error);
  }
  const starting = watchPositionAsync(
    { accuracy: Accuracy.BestForNavigation, timeInterval: options.everyMs, distanceInterval: options.everyMetres ?? 0 },
    (reading) => {
      if (!stopped) onFix(toFix(reading));
    },
    fail,
  ).catch(fail);
  return () => {
    if (!stopped) starting.then((watch) => watch?.remove());
    stopped = true;
  };
}
