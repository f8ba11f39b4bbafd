// Geometry on a flat plane, which is accurate enough for the short distances between positions, stops and line points.
import { type LatLng, radians } from "@/lib/distance";
import { clamp } from "@/lib/numbers";

export type LngLat = [lng: number, lat: number];
type Line = readonly LngLat[] | null | undefined;

/** The largest fraction that counts as driven, so that a trimmed line never disappears completely. */
export const MAX_TRIM = 0.995;
/** Longer moves are shown as a jump instead of an animation. */
export const TELEPORT_METERS = 400;

const METERS_PER_DEG_LAT = 111_320;
const GROUP_PIXELS = 44;

const metersPerDegLng = (lat: number) => METERS_PER_DEG_LAT * Math.cos(radians(lat));

export const metersBetween = (a: LngLat, b: LngLat) =>
  Math.hypot((a[0] - b[0]) * metersPerDegLng((a[1] + b[1]) / 2), (a[1] - b[1]) * METERS_PER_DEG_LAT);

export function lerpPosition(from: LngLat, to: LngLat, t: number): LngLat {
  const part = clamp(t, 0, 1);
  return [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part];
}

/**
 * The closest point to `p` on the segment, as a fraction `t` from 0 to 1, and its distance, on a plane with these
 * metres per degree.
 */
export function projectOnPlane(p: LngLat, a: LngLat, b: LngLat, perLng: number, perLat: number) {
  const dx = (b[0] - a[0]) * perLng;
  const dy = (b[1] - a[1]) * perLat;
  const px = (p[0] - a[0]) * perLng;
  const py = (p[1] - a[1]) * perLat;
  const squared = dx * dx + dy * dy;
  const t = squared ? clamp((px * dx + py * dy) / squared, 0, 1) : 0;
  return { t, distance: Math.hypot(px - t * dx, py - t * dy) };
}

const totalsByLine = new WeakMap<readonly LngLat[], number[]>();

/** Lines never change, so each one's distances are summed once and cached. */
function runningTotals(line: readonly LngLat[]) {
  let totals = totalsByLine.get(line);
  if (!totals) {
    let sum = 0;
    totals = line.map((point, n) => {
      sum += metersBetween(line[n - 1] ?? point, point);
      return sum;
    });
    totalsByLine.set(line, totals);
  }
  return totals;
}

export type RouteProjection = {
  /** The point on the line when `snapped` is true, else the given point. */
  point: LngLat;
  snapped: boolean;
  /** The index of the matched segment; -1 when there is none. */
  index: number;
  alongMeters: number;
  totalMeters: number;
  offMeters: number;
};

/** `fromIndex` is the `index` of the previous result for the same driver. */
type ProjectionOptions = { maxMeters?: number; fromIndex?: number | null };

/**
 * Finds the closest point on a route. Where the route uses a road twice, `fromIndex` selects the next stretch ahead of
 * the driver.
 */
export function projectOntoRoute(point: LngLat, line: Line, options: ProjectionOptions = {}): RouteProjection {
  const { maxMeters = 30, fromIndex } = options;
  const points = line ?? [];
  const perLng = metersPerDegLng(point[1]);
  const windowStart = Number.isInteger(fromIndex) && Number(fromIndex) >= 0 ? Number(fromIndex) - 1 : Infinity;
  let nearest = { index: -1, t: 0, distance: Infinity };
  let ahead: typeof nearest | null = null;
  for (let index = 0; index < points.length - 1; index++) {
    const a = points[index] ?? point;
    const b = points[index + 1] ?? point;
    const { t, distance } = projectOnPlane(point, a, b, perLng, METERS_PER_DEG_LAT);
    if (distance < nearest.distance) nearest = { index, t, distance };
    if (index < windowStart) continue;
    if (distance > maxMeters && ahead) break;
    if (distance <= maxMeters && (!ahead || distance < ahead.distance)) ahead = { index, t, distance };
  }
  const { index, t, distance: offMeters } = ahead ?? nearest;
  const totals = runningTotals(points);
  const from = points[index];
  const to = points[index + 1];
  const totalMeters = totals.at(-1) ?? 0;
  if (!from || !to || offMeters > maxMeters)
    return { point, snapped: false, index, alongMeters: 0, totalMeters, offMeters };
  const onLine = lerpPosition(from, to, t);
  const alongMeters = (totals[index] ?? 0) + metersBetween(from, onLine);
  return { point: onLine, snapped: true, index, alongMeters, totalMeters, offMeters };
}

export function snapToRoute(point: LngLat, line: Line, maxMeters = 30) {
  const projection = projectOntoRoute(point, line, { maxMeters });
  return { point: projection.point, snapped: projection.snapped };
}

export function routeTravelledFraction(
  point: LngLat,
  line: Line,
  { maxMeters = 40, fromIndex }: ProjectionOptions = {},
) {
  const { snapped, alongMeters, totalMeters, index } = projectOntoRoute(point, line, { maxMeters, fromIndex });
  return snapped && totalMeters > 0 ? { fraction: clamp(alongMeters / totalMeters, 0, MAX_TRIM), index } : null;
}

/** Moves one step from `current` towards `target`. Repeated calls reach the target exactly. */
export function stepTrim(current: number, target: number, rate = 0.25) {
  if (!Number.isFinite(current)) return target;
  const next = current + (target - current) * clamp(rate, 0, 1);
  return Math.abs(target - next) < 0.0001 ? target : next;
}

export const shouldGlide = (from: LngLat, to: LngLat) => metersBetween(from, to) <= TELEPORT_METERS;

/** For a map with 256-pixel tiles. */
export const metersPerPixel = (lat: number, zoom: number) => (156_543.03392 * Math.cos(radians(lat))) / 2 ** zoom;

/** A group has the key and position of its first item. */
export type RouteGroup<T> = LatLng & { key: string; routes: T[] };

/** Groups the pins that would overlap at this zoom. */
export function groupRoutes<T extends LatLng & { routeId: string }>(items: readonly T[], zoom: number) {
  const groups: RouteGroup<T>[] = [];
  for (const item of items) {
    const { routeId, lat, lng } = item;
    const radius = metersPerPixel(lat, zoom) * GROUP_PIXELS;
    const group = groups.find((anchor) => metersBetween([anchor.lng, anchor.lat], [lng, lat]) <= radius);
    if (group) group.routes.push(item);
    else groups.push({ key: routeId, lat, lng, routes: [item] });
  }
  return groups;
}
