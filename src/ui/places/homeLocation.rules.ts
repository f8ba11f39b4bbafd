import { instant, type Raw, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";
import { areaOf, cut, joinNames, type Point, readPoint } from "./mapData.rules";

const PRECISIONS = ["address", "poi", "neighborhood", "locality", "place", "district", "region", "country"] as const;
type Precision = (typeof PRECISIONS)[number];

/** A member's home area. Provinces and countries have no position. */
export type HomeLocation = {
  label: string;
  precision: Precision;
  city?: string;
  region?: string;
  country?: string;
  lat?: number;
  lng?: number;
};

export const isAreaOnly = (precision: unknown) => precision === "region" || precision === "country";

/** Converts a search result of the map provider into a home area. */
export function homeFromMapboxFeature(found: unknown): HomeLocation | null {
  const feature = record(found);
  const kinds = Array.isArray(feature.place_type) ? feature.place_type : [];
  const kind = PRECISIONS.find((one) => kinds.includes(one));
  if (!kind) return null;

  const countryArea = kind === "country" ? feature : areaOf(feature, "country");
  const regionArea = kind === "region" ? feature : areaOf(feature, "region");
  const country = cut(countryArea.text, 60);
  const region = cut(regionArea.text, 60);
  const city = cityOf(feature, kind);
  const precision = city && ["address", "poi", "neighborhood"].includes(kind) ? "place" : kind;

  const [, regionCode] = text(regionArea.short_code).match(/^[a-z]{2}-([a-z\d]{1,3})$/i) ?? [];
  const coded = ["ca", "us"].includes(text(countryArea.short_code).toLowerCase()) && regionCode?.toUpperCase();
  let label = cut(feature.place_name, 80);
  if (kind === "country") label = country || cut(feature.text, 80);
  else if (kind === "region") label = joinNames(region, country);
  else if (city) label = joinNames(city, coded || country);
  if (!label) return null;

  const home = {
    label: cutText(label, 80),
    precision,
    ...(city && { city }),
    ...(region && { region }),
    ...(country && { country }),
  };
  if (isAreaOnly(precision)) return home;
  const [lng, lat] = Array.isArray(feature.center) ? feature.center : [];
  const point = readPoint(lat, lng);
  return point && { ...home, ...point };
}

function cityOf(feature: Raw, kind: Precision) {
  if (isAreaOnly(kind)) return "";
  if (["place", "locality", "district"].includes(kind)) return cut(feature.text, 60);
  return cut(areaOf(feature, "place").text, 60) || cut(areaOf(feature, "locality").text, 60);
}

/** The profile fields to save for a home area. Other apps still read the older `location`, `city` and `coordinates`. */
export function homeLocationUpdate(home: HomeLocation, source: "search" | "device") {
  const label = cutText(home.label, 80);
  const point = isAreaOnly(home.precision) ? null : readPoint(home.lat, home.lng);
  const { city, region, country } = home;
  return {
    homeLocation: {
      label,
      precision: home.precision,
      source,
      ...(city && { city: cutText(city, 60) }),
      ...(region && { region: cutText(region, 60) }),
      ...(country && { country: cutText(country, 60) }),
      ...point,
    },
    location: label,
    ...(city && { city: label }),
    ...(point && { coordinates: point }),
  };
}

type Home = { label: string | null; point: (Point & { updatedAt?: string }) | null };

/** A member's home area, also from older profiles. */
export function homeOfMe(profile: unknown): Home {
  const me = record(profile);
  const home = record(me.homeLocation);
  const label = cut(home.label, 80) || null;
  const point = isAreaOnly(home.precision) ? null : readPoint(home.lat, home.lng);
  if (label || point) {
    const updatedAt = instant(home.updatedAt);
    return { label, point: point && { ...point, ...(updatedAt && { updatedAt }) } };
  }

  const coordinates = record(me.coordinates);
  const olderPoint = readPoint(coordinates.lat, coordinates.lng);
  return { label: cut(me.city, 80) || (olderPoint && cut(me.location, 80)) || null, point: olderPoint };
}
