import { type Raw, text } from "@/lib/read";
import { yearTag } from "@/ui/time/calendar.rules";

/** At local noon, so that the day is the same in every zone. */
export function eventDateParts({ date }: Raw) {
  const noon = new Date(`${text(date).slice(0, 10)}T12:00:00`);
  if (!text(date) || Number.isNaN(noon.getTime())) return { mon: "TBD", day: "—" };
  const month = noon.toLocaleDateString("en-US", { month: "short" }).toUpperCase();
  return { mon: `${month} ${yearTag(noon)}`.trim(), day: String(noon.getDate()) };
}

export const eventSubline = ({ venue, startTime }: Raw) =>
  [text(venue), text(startTime)].filter(Boolean).join(" · ") || "Details to come";
