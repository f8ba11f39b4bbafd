const RADIUS_KM = 6371;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

type Somewhere = { lat?: number; lng?: number } | undefined;

/** Null where either place is only a province, a country or nothing at all. */
export function kmBetween(one: Somewhere, other: Somewhere) {
  if (one?.lat === undefined || one.lng === undefined || other?.lat === undefined || other.lng === undefined)
    return null;
  const [lat, otherLat] = [radians(one.lat), radians(other.lat)];
  const [north, east] = [otherLat - lat, radians(other.lng - one.lng)];
  const half = Math.sin(north / 2) ** 2 + Math.cos(lat) * Math.cos(otherLat) * Math.sin(east / 2) ** 2;
  return 2 * RADIUS_KM * Math.asin(Math.min(1, Math.sqrt(half)));
}
