import { kmBetween, type LatLng, radians } from "@/lib/distance";

type Position = [lng: number, lat: number];
export type Bounds = [northEast: Position, southWest: Position];
export type PackRegion = { bounds: Bounds; min: number; max: number; kind: "skeleton" | "corridor" | "destination" };

const toPoint = ([lng, lat]: Position) => ({ lat, lng });

export function boxAround(lat: number, lng: number, halfKm: number): Bounds {
  const height = halfKm / 110.574;
  const width = halfKm / Math.max(1, 111.32 * Math.cos(radians(lat)));
  return [
    [lng + width, lat + height],
    [lng - width, lat - height],
  ];
}

/** A box at each end of the route, and one every `spacingKm` along it. */
export function corridorBoxes(route: Position[], spacingKm = 25, halfKm = 6) {
  const boxes: Bounds[] = [];
  let walked = 0;
  for (const [index, [lng, lat]] of route.entries()) {
    const before = route[index - 1];
    if (before) walked += kmBetween(toPoint(before), { lat, lng });
    if (before && index < route.length - 1 && walked < spacingKm) continue;
    boxes.push(boxAround(lat, lng, halfKm));
    walked = 0;
  }
  return boxes;
}

export function estimateTiles([[east, north], [west, south]]: Bounds, minZoom: number, maxZoom: number) {
  let tiles = 0;
  for (let zoom = minZoom; zoom <= maxZoom; zoom++) {
    const column = (lng: number) => Math.floor(((lng + 180) / 360) * 2 ** zoom);
    const row = (lat: number) => Math.floor(((1 - Math.asinh(Math.tan(radians(lat))) / Math.PI) / 2) * 2 ** zoom);
    tiles += (Math.abs(column(east) - column(west)) + 1) * (Math.abs(row(south) - row(north)) + 1);
  }
  return tiles;
}

/**
 * The regions in order of importance: an overview of the drive, details along the route, then the streets at the
 * destination.
 */
export function planRegions(here: LatLng, route: Position[] | null): PackRegion[] {
  const end = route?.at(-1);
  const reach = route && end ? route.reduce((far, point) => Math.max(far, kmBetween(here, toPoint(point))), 30) : 40;
  const bounds = boxAround(here.lat, here.lng, Math.min(220, reach + 20));
  const skeleton: PackRegion = { kind: "skeleton", bounds, min: 5, max: 10 };
  const corridor = (box: Bounds): PackRegion => ({ kind: "corridor", bounds: box, min: 11, max: 14 });
  if (!route || !end) return [skeleton, corridor(boxAround(here.lat, here.lng, 20))];
  const destination: PackRegion = { kind: "destination", bounds: boxAround(end[1], end[0], 3), min: 15, max: 16 };
  return [skeleton, ...corridorBoxes(route).map(corridor), destination];
}

/** Skips regions that exceed the budget. A smaller one later in the list can still be included. */
export function withinBudget(regions: PackRegion[], budget: number) {
  let left = budget;
  return regions.filter(({ bounds, min, max }) => {
    const tiles = estimateTiles(bounds, min, max);
    if (tiles > left) return false;
    left -= tiles;
    return true;
  });
}
