// The dates and times of appointments, in the format that all shop screens share.
import { formatCalendarDate, formatCalendarDateTime, toDate } from "@/ui/time/calendar.rules";

const DAY = { weekday: "long", month: "short", day: "numeric" } as const;
export const SHORT_DAY = { ...DAY, weekday: "short" } as const;
export const TIME = { hour: "numeric", minute: "2-digit" } as const;

export const dayLabel = (at: unknown) => formatCalendarDate(at, DAY, "en-CA");
export const whenLong = (at: unknown) => formatCalendarDateTime(at, { ...DAY, ...TIME }, "en-CA");
/** The time itself is passed as "now", so that a time in another year doesn't show its year. */
export const clockTime = (at: unknown) => formatCalendarDateTime(at, TIME, "en-CA", toDate(at) ?? 0);
