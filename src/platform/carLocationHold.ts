import * as Location from "expo-location";
import { defineTask } from "expo-task-manager";
import { serialQueue } from "@/lib/serialQueue";
import { onAppState } from "./appState";
import { carDisplay } from "./carDisplay";
import { isIos } from "./device";
import { type Fix, toFix, type WatchOptions } from "./fix";
import { isLocationOn } from "./location";
import { watchPosition } from "./positionWatch";

// The position for the car's display, which goes on while the phone is locked or another app is open. An iPhone then
// reports it only to a background task.

type Watcher = { onFix: (fix: Fix) => void; onError?: (error: unknown) => void };

const TASK = "zv-car-location";
/** The system's code for a position that it can't find at the moment, as in a tunnel. It keeps trying. */
const UNKNOWN = 0;
/** How often an Android phone is asked whether location is still on. */
const CHECK_MS = 20_000;

const inTurn = serialQueue();
const watchers = new Set<Watcher>();
let held = false;
let latest: Fix | undefined;

/** @public */
export const carLocationKeepaliveAvailable = isIos;
/** @public */
export const carLocationHeld = () => held;

/** Starts the background task while a car is connected. Resolves to whether it runs. */
export const holdCarLocation = () =>
  inTurn(async () => {
    if (!carLocationKeepaliveAvailable || !carDisplay()?.isConnected()) return false;
    await Location.startLocationUpdatesAsync(TASK, {
      accuracy: Location.Accuracy.BestForNavigation,
      distanceInterval: 3,
      activityType: Location.ActivityType.AutomotiveNavigation,
      pausesUpdatesAutomatically: false,
      showsBackgroundLocationIndicator: true,
    });
    held = true;
    return true;
  }).catch(() => false);

export const releaseCarLocation = () =>
  inTurn(async () => {
    held = false;
    latest = undefined;
    if (carLocationKeepaliveAvailable) await Location.stopLocationUpdatesAsync(TASK);
  }).catch(() => {}); // the task may not be running

// Defined while the app's entry file loads: otherwise the task would be removed when it runs.
if (carLocationKeepaliveAvailable)
  defineTask<{ locations?: Location.LocationObject[] }>(TASK, async ({ data, error }) => {
    // The app was closed during a drive, and the system has started it again for the task.
    if (!carDisplay()?.isConnected()) return releaseCarLocation();
    if (error?.code === UNKNOWN) return;
    const reading = data.locations?.at(-1);
    latest = reading && toFix(reading);
    for (const { onFix, onError } of [...watchers]) {
      if (latest) onFix(latest);
      else onError?.(error);
    }
  });

/** Like `watchPosition`. */
export function watchCarPosition(options: WatchOptions, onFix: Watcher["onFix"], onError?: Watcher["onError"]) {
  if (carLocationKeepaliveAvailable) {
    const watcher = { onFix, onError };
    watchers.add(watcher);
    if (latest) onFix(latest); // a standing car gets no further one
    void holdCarLocation().then((runs) => {
      if (!runs && watchers.has(watcher)) onError?.("The position can't be watched");
    });
    return () => void watchers.delete(watcher);
  }

  let stop = watchPosition(options, onFix, onError);
  // Android stops every watch that is running when the app goes to the background, but none that starts later.
  const stopListening = onAppState((state) => {
    if (state !== "background") return;
    stop();
    stop = watchPosition(options, onFix, onError);
  });
  let stopped = false;
  // Android doesn't tell a running watch that location was switched off.
  const check = setInterval(async () => {
    if (!(await isLocationOn()) && !stopped) onError?.("Location services are off");
  }, CHECK_MS);
  return () => {
    stopped = true;
    clearInterval(check);
    stopListening();
    stop();
  };
}
