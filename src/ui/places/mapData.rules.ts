import { list, type Raw, text } from "@/lib/read";
import { cutText } from "@/lib/text";

// Helpers for positions and the map provider's data.

export type Point = { lat: number; lng: number };

const degrees = (value: unknown) =>
  typeof value === "number" || (typeof value === "string" && value.trim()) ? Number(value) : Number.NaN;

/** Null for invalid coordinates, and for 0, 0, which stands for "unknown". */
export function readPoint(latitude: unknown, longitude: unknown): Point | null {
  const lat = degrees(latitude);
  const lng = degrees(longitude);
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && (lat !== 0 || lng !== 0) ? { lat, lng } : null;
}

/** Avoids exponents like "1e-7", which URLs of the map provider can't contain. */
export const plainNumber = (value: number) =>
  Math.abs(value) < 1e-6 ? value.toFixed(12).replace(/\.?0+$/, "") : String(value);

/** The map provider expects longitude before latitude. */
export const lngLat = ({ lat, lng }: Point) => `${plainNumber(lng)},${plainNumber(lat)}`;

export const cut = (value: unknown, most: number) => cutText(text(value).trim(), most);

export const joinNames = (...names: (string | null)[]) => names.filter(Boolean).join(", ");

/** The area of one kind, such as "region", that contains a search result. */
export const areaOf = (feature: Raw, kind: string): Raw =>
  list(feature.context, (area) => (text(area.id).startsWith(`${kind}.`) ? area : null))[0] ?? {};
