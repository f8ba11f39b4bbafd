import { fmtDuration, type TripSummary } from "@/cruise/trips/trip.rules";
import { formatCalendarDate } from "@/ui/time/calendar.rules";

const NAMED_DRIVERS = 4;

const named = (drivers: string[]) => drivers.slice(0, NAMED_DRIVERS).join(", ");

export function companyLine(drivers: string[]) {
  const others = drivers.length - NAMED_DRIVERS;
  return drivers.length ? `With ${named(drivers)}${others > 0 ? ` +${others}` : ""}` : null;
}

/** The initial text of a post about the drive. It never contains the top speed. */
export function recapPost({ routeName, lobbyName, startedAt, distanceKm, durationMs, withDrivers }: TripSummary) {
  const day = formatCalendarDate(startedAt, { weekday: "long", month: "short", day: "numeric" });
  const company = withDrivers.length ? ` with ${named(withDrivers)}` : "";
  return {
    prefillTitle: routeName || (lobbyName ? `${lobbyName} run` : `${day} drive`),
    prefillBody: `${distanceKm.toFixed(1)} km in ${fmtDuration(durationMs)}${company}.`,
    prefillKind: "GENERAL",
  };
}
