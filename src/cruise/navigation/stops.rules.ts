import { type LatLng, metresBetween } from "@/lib/distance";

/** Directions take 25 points, and the first is the driver. */
export const MAX_STOPS = 24;

export const STOP_REACHED_M = 90;

export const isAtStop = (fix: LatLng, stop: LatLng | undefined) => !!stop && metresBetween(fix, stop) <= STOP_REACHED_M;

/** Null at the last stop, where the arrival is announced. */
export const stopSentence = (reached: number, count: number) =>
  reached < count ? `Stop ${reached} of ${count}. Next stop ahead.` : null;
