/** The directions service accepts 25 points, and the first one is the driver. */
export const MAX_STOPS = 24;

/** Null for the last stop, because the arrival is announced there. */
export const stopSentence = (reached: number, count: number) =>
  reached < count ? `Stop ${reached} of ${count}. Next stop ahead.` : null;
