import { iso } from "../../answers";
import type { Route, World } from "../../world/world";
import { routeThrough } from "../maps/directions";
import type { LngLat } from "../maps/ground";
import { personOf } from "../users/people";

const joined = new Map<string, NonNullable<Route["line"]>>();

export function lineOf({ line, stops }: Route) {
  if (line) return line;
  const points = stops.map(({ lng, lat }): LngLat => [lng, lat]);
  const known = joined.get(String(points));
  if (known) return known;
  const { geometry, distance, duration } = routeThrough(points);
  const found = {
    coordinates: geometry.coordinates,
    km: Math.round(distance / 100) / 10,
    minutes: Math.max(1, Math.round(duration / 60)),
  };
  joined.set(String(points), found);
  return found;
}

export function showRoute(world: World, route: Route, url: string) {
  const { id, ownerId, stops, line, rating, createdAt, ...words } = route;
  const { coordinates, km, minutes } = lineOf(route);
  const typeOf = (n: number) => (n === 0 ? "start" : n === stops.length - 1 ? "end" : "waypoint");
  return {
    routeId: id,
    userId: ownerId,
    ...words,
    waypoints: stops.map((stop, n) => ({ ...stop, type: typeOf(n) })),
    rating: rating?.average ?? 0,
    ratingCount: rating?.count ?? 0,
    distance: km,
    duration: minutes,
    routeData: { type: "Feature", properties: {}, geometry: { type: "LineString", coordinates } },
    creator: personOf(world, ownerId, url),
    createdAt: iso(createdAt),
  };
}
