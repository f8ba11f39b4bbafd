import { type Raw, text } from "@/lib/read";
import { dotted } from "@/lib/text";
import { yearTag } from "@/ui/time/calendar.rules";

/** Noon in local time, so that the day is the same in every time zone. */
function noonOf(date: unknown) {
  const noon = new Date(`${text(date).slice(0, 10)}T12:00:00`);
  return text(date) && !Number.isNaN(noon.getTime()) ? noon : null;
}

/** An event's day as a short date in the device's locale; null without a date. */
export const localEventDay = (date: unknown) => noonOf(date)?.toLocaleDateString() ?? null;

export function eventDateParts({ date }: Raw) {
  const noon = noonOf(date);
  if (!noon) return { mon: "TBD", day: "—" };
  const month = noon.toLocaleDateString("en-US", { month: "short" }).toUpperCase();
  return { mon: `${month} ${yearTag(noon)}`.trim(), day: String(noon.getDate()) };
}

export const eventSubline = ({ venue, startTime }: Raw) => dotted(text(venue), text(startTime)) || "Details to come";
