export const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most));

/** Whether `at` is less than `ms` before `now`. Times after `now` don't count, since the clock was set back. */
export const isRecent = (at: number | null | undefined, ms: number, now: number) =>
  typeof at === "number" && at <= now && now - at < ms;
