// The demo's drivers, so that someone alone at a desk sees the live map move.
import { metresBetween } from "@/lib/distance";
import type { Lobby, World } from "../../world/world";
import { findRoute } from "../routes/rights";
import { lineOf } from "../routes/show";

const SPEED = 13;
const GAP_M = 140;

/** Where the lobby's simulated members are now. They start over at the end of the route. */
export function convoyOf(world: World, lobby: Lobby | undefined) {
  const drivers = lobby?.members.filter(({ simulated }) => simulated) ?? [];
  const route = drivers.length ? findRoute(world, lobby?.routeId) : undefined;
  const points = route ? lineOf(route).coordinates.map(([lng, lat]) => ({ lng, lat })) : [];
  const legs = points.slice(1).map((to, n) => {
    const from = points[n] ?? to;
    return { from, to, metres: metresBetween(from, to) };
  });
  const length = legs.reduce((sum, { metres }) => sum + metres, 0);
  return drivers.flatMap(({ memberId }, n) => {
    let left = ((Date.now() / 1000) * SPEED - n * GAP_M) % length;
    for (const { from, to, metres } of legs) {
      if (left < metres) {
        const east = to.lng - from.lng;
        const north = to.lat - from.lat;
        const part = left / metres;
        const heading = ((Math.atan2(east * Math.cos((from.lat * Math.PI) / 180), north) * 180) / Math.PI + 360) % 360;
        const position = { lat: from.lat + north * part, lng: from.lng + east * part, heading, speed: SPEED };
        return [{ memberId, position: { ...position, etaAt: null } }];
      }
      left -= metres;
    }
    return [];
  });
}
