export const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most));

/** Whether `at` lies less than `ms` before `now`. A time after `now` doesn't count: the clock was put back. */
export const isRecent = (at: number | null | undefined, ms: number, now: number) =>
  typeof at === "number" && at <= now && now - at < ms;
