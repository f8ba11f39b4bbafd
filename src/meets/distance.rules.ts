// Distances to meets, and sorting them. An unknown distance is null.
import { kmBetween, type LatLng } from "@/lib/distance";
import { isYes, numeric, oneOf, record, text } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import { readPoint } from "@/ui/places/mapData.rules";
import type { MaybeMeet } from "./meet.rules";

/** The choices for the radius of meet alerts. The filter has different ones. */
export const NEARBY_RADII_KM = [5, 10, 25, 50, 100, 200, 500];
export const DEFAULT_RADIUS_KM = 50;

export const normalizeRadiusKm = (value: unknown) => oneOf(NEARBY_RADII_KM, numeric(value)) ?? DEFAULT_RADIUS_KM;

const pointOf = (value: unknown) => readPoint(record(value).lat, record(value).lng);

export const meetLatLng = (meet: MaybeMeet) =>
  readPoint(meet?.latitude, meet?.longitude) ??
  pointOf(record(meet?.location).coordinates) ??
  pointOf(meet?.coordinates);

/** In lists, a meet with a hidden address uses its approximate position. */
export const meetListLatLng = (meet: MaybeMeet) =>
  meetLatLng(meet) ??
  (isYes(meet?.locationTBA) || meet?.locationHidden === true ? pointOf(meet?.approxCoordinates) : null);

function kmFrom(origin: unknown, point: LatLng | null) {
  const from = pointOf(origin);
  return from && point && kmBetween(from, point);
}

export const meetDistanceKm = (meet: MaybeMeet, origin: unknown) => kmFrom(origin, meetLatLng(meet));
export const meetListDistanceKm = (meet: MaybeMeet, origin: unknown) => kmFrom(origin, meetListLatLng(meet));

const isDistance = (km: unknown): km is number => typeof km === "number" && Number.isFinite(km) && km >= 0;

/** How far a meet is: "300 m", "4.2 km", "1,204 km". */
export function formatKm(km: unknown) {
  if (!isDistance(km)) return null;
  if (km < 1) return `${Math.max(100, Math.round(km * 10) * 100)} m`;
  return km < 10 ? `${(Math.round(km * 10) / 10).toFixed(1)} km` : `${groupDigits(km)} km`;
}

/** Milliseconds from a number or an ISO text. */
export function timeOf(value: unknown) {
  const time = typeof value === "number" ? value : Date.parse(text(value));
  return Number.isFinite(time) ? time : null;
}

/** The point from which distances are measured: the home area or the device's position, whichever is newer. */
export function pickOrigin(home: unknown, fix: unknown) {
  const atHome = pointOf(home);
  const here = pointOf(fix);
  if (!atHome || !here) return atHome ?? here;
  const never = Number.NEGATIVE_INFINITY;
  return (timeOf(record(fix).at) ?? never) > (timeOf(record(home).updatedAt) ?? never) ? here : atHome;
}

export type SortContext<M> = {
  whenMs: (meet: M) => number;
  /** Returns the date in the meet's own time zone, or "". */
  dayKey: (meet: M) => string;
  origin: LatLng | null;
  radiusKm?: unknown;
};

const LAST = Number.POSITIVE_INFINITY;
const ascending = <T>(a: T, b: T) => (a < b ? -1 : a > b ? 1 : 0);

/** Meets that rank equally keep their order. "soonest_nearby" leaves out those beyond the radius. */
export function sortMeets<M extends MaybeMeet>(meets: readonly M[], mode: string, context: SortContext<M>) {
  const nearby = mode === "soonest_nearby" && !!context.origin;
  const radiusKm = nearby ? normalizeRadiusKm(context.radiusKm) : LAST;
  const keyed = meets.map((meet, index) => ({
    meet,
    index,
    when: numeric(context.whenMs(meet)) ?? LAST,
    day: (nearby && context.dayKey(meet)) || "\uffff",
    km: meetListDistanceKm(meet, context.origin) ?? LAST,
  }));
  const [first, second] = nearby || mode === "closest" ? (["km", "when"] as const) : (["when", "km"] as const);
  return keyed
    .filter(({ km }) => km <= radiusKm)
    .sort(
      (a, b) =>
        ascending(a.day, b.day) ||
        ascending(a[first], b[first]) ||
        ascending(a[second], b[second]) ||
        a.index - b.index,
    )
    .map(({ meet }) => meet);
}
