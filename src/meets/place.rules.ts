import { kmBetween } from "@/lib/distance";
import { isYes, numeric, record, text, trimmed } from "@/lib/read";
import { readPoint } from "@/ui/places/mapData.rules";
import { meetAddressLine } from "@/ui/places/placeLine.rules";
import type { MaybeMeet, PlaceField } from "./meet.rules";

export const placeField = (meet: MaybeMeet, field: PlaceField) =>
  text(meet?.[field]) || text(record(meet?.location)[field]);

export type MeetPlace = { venue: string; line: string; lat?: number; lng?: number };

function asCoord(value: unknown) {
  const degrees = numeric(value);
  return degrees !== null && Math.abs(degrees) <= 180 ? degrees : undefined;
}

export function meetPlace(meet: MaybeMeet): MeetPlace {
  const own = record(meet?.coordinates);
  const nested = record(record(meet?.location).coordinates);
  return {
    venue: placeField(meet, "venue"),
    line: [placeField(meet, "city"), placeField(meet, "state")].filter(Boolean).join(", "),
    lat: asCoord(meet?.latitude) ?? asCoord(own.lat) ?? asCoord(nested.lat),
    lng: asCoord(meet?.longitude) ?? asCoord(own.lng) ?? asCoord(nested.lng),
  };
}

/** Null while the viewer may not see the address. */
export function meetAddress(meet: MaybeMeet) {
  if (record(meet?.locationGate).hidden) return null;
  const [address, city, state, zipCode] = (["address", "city", "state", "zipCode"] as const).map((field) =>
    placeField(meet, field),
  );
  return meetAddressLine({ address, city, state, zipCode }) || null;
}

// A meet can be published before its place is known: the location is then "to be announced" (TBA).

export const TBA_HEADLINE = "Location coming soon";
export const TBA_REMIND_TOAST = "We'll tell you when the location drops";

export const isLocationTBA = (meet: MaybeMeet) => isYes(meet?.locationTBA);

export function approxPoint(meet: MaybeMeet) {
  const { lat, lng } = record(meet?.approxCoordinates);
  return isLocationTBA(meet) ? readPoint(lat, lng) : null;
}

export function approxDistanceKm(meet: MaybeMeet, origin: { lat?: unknown; lng?: unknown } | null | undefined) {
  const point = approxPoint(meet);
  const lat = numeric(origin?.lat);
  const lng = numeric(origin?.lng);
  return point && lat !== null && lng !== null ? kmBetween({ lat, lng }, point) : null;
}

export const formatApproxKm = (km: unknown) =>
  typeof km === "number" && km >= 0 && km < 500 ? `~${Math.max(1, Math.round(km))} km` : null;

export const tbaAreaLabel = (meet: MaybeMeet) =>
  [placeField(meet, "city").trim(), placeField(meet, "state").trim()].filter(Boolean).join(", ");

const INSTAGRAM_PATH_WORDS = ["p", "reel", "reels", "explore", "stories", "accounts", "tv"];

/** The Instagram username of the party for whom the host posts, without the "@". */
export function instagramHandleOf(meet: MaybeMeet) {
  const link = trimmed(record(meet?.onBehalfOf).link);
  const [, handle] = /instagram\.com\/([\w.]{1,30})/i.exec(link) ?? /^@([\w.]{1,30})$/.exec(link) ?? [];
  return handle && !INSTAGRAM_PATH_WORDS.includes(handle.toLowerCase()) ? handle : null;
}

export function tbaMessage(meet: MaybeMeet) {
  const handle = instagramHandleOf(meet);
  const source = handle ? `@${handle} on Instagram` : "the host";
  return `${TBA_HEADLINE} — check ${source}, or tap Remind me to get notified when it drops`;
}
