import { type Raw, record, text } from "@/lib/read";
import { decoded } from "@/lib/text";
import { parseImageUrl } from "../pictures/imageUrl.rules";

export const MAX_UPLOAD_BYTES = 4 * 1024 * 1024;
const MAX_EDGE = { avatar: 800, cover: 1600 };

/** What forms say about their photos. Messages of a single form stand in its own rules. */
export const PHOTO_PROBLEMS = {
  uploading: "Photos are still uploading — a second.",
  unfinished: "Wait for the photos to finish uploading.",
  failed: "A photo didn’t upload — tap it to retry, or remove it.",
};

const URL_FIELDS = ["url", "s3Url", "imageUrl", "uri", "src"];

/** The address of a photo that a service sent as text or as a record. */
export function photoUrlOf(photo: unknown) {
  const candidates = typeof photo === "string" ? [photo] : URL_FIELDS.map((field) => text(record(photo)[field]));
  return candidates.map((url) => url.trim()).find(Boolean) ?? null;
}

export const firstPhotoOf = ({ images }: Raw) => (Array.isArray(images) ? photoUrlOf(images[0]) : null);

/** The part of a storage key that is the same for all sizes and formats of a photo. */
export function keyStem(key: unknown) {
  const path = decoded(text(key).trim()).replace(/^\/+/, "");
  const stem = path.replace(/__w(?:320|1080)\.jpe?g$/i, "");
  return stem !== path ? stem : path.replace(/(?<=[^/])\.(?:jpe?g|png|webp|hei[cf])$/i, "");
}

export function photoIdentity(photo: unknown) {
  const url = photoUrlOf(photo);
  const stored = parseImageUrl(url);
  if (stored) return `s3:${stored.bucket}/${keyStem(stored.key)}`;
  if (url) return `url:${url}`;
  const key = text(record(photo).s3Key).trim();
  return ["", "undefined", "null"].includes(key) ? null : `key:${keyStem(key)}`;
}

const isCover = (photo: unknown) => record(photo).isPrimary === true;

/** Removes repeated photos. A cover stays the cover, even when its copy comes first. */
export function dedupePhotos<Photo>(photos: readonly Photo[] | null | undefined): Photo[] {
  const taken: Photo[] = [];
  const places = new Map<string, number>();
  let twinOfCover: number | undefined;
  for (const photo of Array.isArray(photos) ? (photos as Photo[]) : []) {
    const identity = photoIdentity(photo);
    const place = identity === null ? undefined : places.get(identity);
    if (place === undefined) {
      if (identity !== null) places.set(identity, taken.length);
      taken.push(photo);
    } else if (isCover(photo)) {
      twinOfCover ??= place;
    }
  }
  if (twinOfCover === undefined || taken.some(isCover)) return taken;
  return taken.map((photo, place) =>
    place === twinOfCover && typeof photo === "object" ? { ...photo, isPrimary: true } : photo,
  );
}

export const hasDuplicatePhotos = (photos: unknown) =>
  Array.isArray(photos) && dedupePhotos(photos).length < photos.length;

/** The size to which a profile picture is reduced; null when it is small enough. */
export function resizeTargetFor(kind: keyof typeof MAX_EDGE, width?: number | null, height?: number | null) {
  const most = MAX_EDGE[kind];
  if (!width || !height || width <= 0 || height <= 0) return { width: most };
  if (Math.max(width, height) <= most) return null;
  return width >= height ? { width: most } : { height: most };
}

export function decodedBase64Bytes(data: unknown) {
  const base64 = text(data);
  const padding = base64.endsWith("==") ? 2 : base64.endsWith("=") ? 1 : 0;
  return Math.max(0, Math.floor((base64.length * 3) / 4) - padding);
}
