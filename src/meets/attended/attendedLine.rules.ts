import { countOf, text, trimmed } from "@/lib/read";
import { formatCalendarDate } from "@/ui/time/calendar.rules";
import type { MeetFields } from "../meet.rules";

const SHORT_DAY = { weekday: "short", month: "short", day: "numeric" } as const;

/** "Sat, Mar 8", with the year when it isn't this one. Empty for what is no date. */
export function attendedDay(value: unknown, options: Intl.DateTimeFormatOptions = SHORT_DAY) {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(text(value)) ?? [];
  return year ? formatCalendarDate(new Date(Number(year), Number(month) - 1, Number(day), 12), options) : "";
}

export const timesLabel = (times: unknown) => `×${countOf(Number(times))}`;

/** "×4 · Last attended Sat, Mar 8 · Oslo" */
export function attendedMeetLine({ timesAttended, lastAttendedDate, date, city }: MeetFields) {
  const isRegular = countOf(timesAttended) > 1;
  const day = attendedDay(text(lastAttendedDate, text(date)));
  return [
    isRegular && timesLabel(timesAttended),
    day && `${isRegular ? "Last attended" : "Attended"} ${day}`,
    trimmed(city),
  ]
    .filter(Boolean)
    .join(" · ");
}
