import { utcDay } from "../time/days.rules";

/** In UTC: a photo's capture date doesn't depend on where it is looked at. */
export function capturedLabel(instant: unknown) {
  const on = utcDay(instant);
  return on ? `Taken ${on.month} ${on.day}, ${on.year}` : "Capture date unknown";
}
