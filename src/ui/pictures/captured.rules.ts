import { utcDay } from "../time/days.rules";

/** Formatted in UTC, since a photo's capture date doesn't depend on the viewer's time zone. */
export function capturedLabel(instant: unknown) {
  const on = utcDay(instant);
  return on ? `Taken ${on.month} ${on.day}, ${on.year}` : "Capture date unknown";
}
