/** Directions take 25 points, and the first is the driver. */
export const MAX_STOPS = 24;

/** Null at the last stop, where the arrival is announced. */
export const stopSentence = (reached: number, count: number) =>
  reached < count ? `Stop ${reached} of ${count}. Next stop ahead.` : null;
