import { type CruiseRoute, fmtDistance, type RoutePosition, storedLine } from "@/cruise/routes/routes.rules";
import type { LatLng } from "@/lib/distance";
import { dotted } from "@/lib/text";

/** A route has `stops` and perhaps a `line`; a place has a `point`. */
export type CarTarget = { label: string; line?: RoutePosition[]; stops?: LatLng[]; point?: LatLng };
export type CarFix = LatLng & { heading: number | null; speed: number | null; accuracy: number | null; at: number };
export type CarTrip = { metres: number; startedAt: number | null };
export type CarMode = "free" | "guiding";

export function kmh(fix: CarFix | null) {
  const speed = fix?.speed ?? -1;
  return Number.isFinite(speed) && speed >= 0 ? Math.round(speed * 3.6) : null;
}

const endOf = (line?: RoutePosition[] | null) => (line ?? []).slice(-1).map(([lng, lat]) => ({ lat, lng }));

export function routeStops(route: Pick<CruiseRoute, "waypoints" | "routeData">): LatLng[] {
  const stops = route.waypoints.filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng));
  return stops.length ? stops.map(({ lat, lng }) => ({ lat, lng })) : endOf(storedLine(route));
}

export function targetStops({ stops, point, line }: CarTarget) {
  if (stops?.length) return stops;
  return point ? [point] : endOf(line);
}

export function tripLabel(metres: number, startedAt: number | null, now = Date.now()) {
  const minutes = startedAt === null ? null : Math.max(0, Math.round((now - startedAt) / 60_000));
  const time = minutes !== null && minutes >= 60 ? `${Math.floor(minutes / 60)} h ${minutes % 60}` : minutes;
  return dotted(fmtDistance({ distance: metres / 1000 }), time !== null && `${time} min`);
}
