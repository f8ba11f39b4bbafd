import { metresBetween } from "@/lib/distance";

type Somewhere = { lat?: number; lng?: number } | undefined;

/** Null when one of the places has no coordinates. */
export function kmBetween(one: Somewhere, other: Somewhere) {
  if (one?.lat === undefined || one.lng === undefined || other?.lat === undefined || other.lng === undefined)
    return null;
  return metresBetween({ lat: one.lat, lng: one.lng }, { lat: other.lat, lng: other.lng }) / 1000;
}
