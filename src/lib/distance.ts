export type LatLng = { lat: number; lng: number };

export const EARTH_RADIUS_M = 6_371_000;

export const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** The great-circle distance, by the haversine formula. */
export function metresBetween(a: LatLng, b: LatLng) {
  const h =
    Math.sin(radians(b.lat - a.lat) / 2) ** 2 +
    Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * Math.sin(radians(b.lng - a.lng) / 2) ** 2;
  // Rounding errors can make `h` larger than 1 for points on opposite sides of the earth.
  return 2 * EARTH_RADIUS_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

export const kmBetween = (a: LatLng, b: LatLng) => metresBetween(a, b) / 1000;
