import { numeric } from "@/lib/read";
import { PHOTO_PROBLEMS } from "@/ui/photos/photos.rules";
import type { Point } from "@/ui/places/mapData.rules";
import { metaLabel, NAME_TOO_SHORT, type Spot, type SpotMeta } from "../spots.rules";

/** The map's initial position. Without a `pin`, the member must move the map before saving. */
export type Placing = { centre: Point; zoom: number; pin?: Point };

export const UNPLACED: Placing = { centre: { lat: 43.6532, lng: -79.3832 }, zoom: 11 };

export const placedAt = (pin: Point, zoom = 16): Placing => ({ centre: pin, zoom, pin });

export function placingOfLink(latParam: unknown, lngParam: unknown) {
  const lat = numeric(latParam);
  const lng = numeric(lngParam);
  if (lat === null || lng === null || Math.abs(lat) > 90 || Math.abs(lng) > 180) return null;
  return lat || lng ? placedAt({ lat, lng }) : null;
}

export type SpotFields = ReturnType<typeof fieldsOf>;

export const fieldsOf = (spot: Partial<Spot>) => ({
  name: spot.name ?? "",
  description: spot.description ?? "",
  tags: spot.tags ?? [],
  bestTime: spot.bestTime ?? [],
  space: spot.space || "small-group",
  access: spot.access || "public",
  notes: spot.notes ?? "",
});

const FALLBACK_KEYS = {
  tags: [],
  bestTime: ["sunrise", "golden-hour", "midday", "blue-hour", "night"],
  space: ["solo", "small-group", "large-group"],
  access: ["public", "ask", "paid", "permission"],
};

export const optionsOf = (meta: SpotMeta | undefined, field: keyof SpotMeta) =>
  meta?.[field].length ? meta[field] : FALLBACK_KEYS[field].map((key) => ({ key, label: metaLabel(null, field, key) }));

export const PHOTO_NEEDED = "Add at least one photo of the spot so people know what it looks like.";

export function fieldsProblem(name: string, photos: { uploading: boolean; finished: number }, needsPhoto: boolean) {
  if (name.trim().length < 3) return NAME_TOO_SHORT;
  if (photos.uploading) return PHOTO_PROBLEMS.uploading;
  if (needsPhoto && !photos.finished) return PHOTO_NEEDED;
  return null;
}
