import { list, type Raw, text } from "@/lib/read";
import { cutText } from "@/lib/text";

// What places, points and the map provider's answers have in common.

export type Point = { lat: number; lng: number };

const degrees = (value: unknown) =>
  typeof value === "number" || (typeof value === "string" && value.trim()) ? Number(value) : Number.NaN;

/** Null for what lies nowhere on earth, and for 0, 0, which stands for "unknown". */
export function readPoint(latitude: unknown, longitude: unknown): Point | null {
  const [lat, lng] = [degrees(latitude), degrees(longitude)];
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && (lat !== 0 || lng !== 0) ? { lat, lng } : null;
}

/** Addresses take no exponents. */
export const plainNumber = (value: number) =>
  Math.abs(value) < 1e-6 ? value.toFixed(12).replace(/\.?0+$/, "") : String(value);

/** The order that the map provider wants. */
export const lngLat = ({ lat, lng }: Point) => `${plainNumber(lng)},${plainNumber(lat)}`;

export const cut = (value: unknown, most: number) => cutText(text(value).trim(), most);

export const joinNames = (...names: (string | null)[]) => names.filter(Boolean).join(", ");

/** The area of a kind that a found place lies in. */
export const areaOf = (feature: Raw, kind: string): Raw =>
  list(feature.context, (area) => (text(area.id).startsWith(`${kind}.`) ? area : null))[0] ?? {};
