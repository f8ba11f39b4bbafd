import { clamp } from "@/lib/numbers";
import { isRecord, record, text } from "@/lib/read";

/** The position of a picture in its box, in percent of the overflow, and its zoom. */
export type Framing = { x: number; y: number; zoom: number };
export type FramingSlot = "cover" | "avatar";

export const ZOOM_MIN = 1;
export const ZOOM_MAX = 3;
export const SNAP_THRESHOLD = 2;
export const BAKED_AVATAR_SIZE = 640;
export const DEFAULT_FRAMING: Readonly<Framing> = Object.freeze({ x: 50, y: 50, zoom: 1 });

const FRAMING_PREF_KEYS = {
  cover: { position: "coverPosition", zoom: "coverZoom" },
  avatar: { position: "avatarPosition", zoom: "avatarZoom" },
};

const round = (value: number, decimals: number) => Math.round(value * 10 ** decimals) / 10 ** decimals || 0;

function readNumber(value: unknown, fallback: number) {
  const read = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof read === "number" && Number.isFinite(read) ? read : fallback;
}

export function normalizeFraming(value: unknown): Framing {
  const { x, y, zoom } = record(value);
  return {
    x: round(clamp(readNumber(x, 50), 0, 100), 2),
    y: round(clamp(readNumber(y, 50), 0, 100), 2),
    zoom: round(clamp(readNumber(zoom, 1), ZOOM_MIN, ZOOM_MAX), 2),
  };
}

export function sameFraming(one: unknown, other: unknown) {
  const a = normalizeFraming(one);
  const b = normalizeFraming(other);
  return a.x === b.x && a.y === b.y && a.zoom === b.zoom;
}

export const isDefaultFraming = (value: unknown) => sameFraming(value, DEFAULT_FRAMING);

/** The framing stored in a profile: in its preferences, or where older app versions stored it. */
export function framingOf(profile: unknown, slot: FramingSlot): Framing {
  const { preferences, framing, coverPosition } = record(profile);
  const keys = FRAMING_PREF_KEYS[slot];
  if (isRecord(preferences) && (keys.position in preferences || keys.zoom in preferences)) {
    return normalizeFraming({ ...record(preferences[keys.position]), zoom: preferences[keys.zoom] });
  }
  const older = record(framing)[slot];
  return normalizeFraming(isRecord(older) || slot === "avatar" ? older : coverPosition);
}

export function framingPrefs(slot: FramingSlot, framing: unknown) {
  const { x, y, zoom } = normalizeFraming(framing);
  return { [FRAMING_PREF_KEYS[slot].position]: { x, y }, [FRAMING_PREF_KEYS[slot].zoom]: zoom };
}

export const withFraming = (preferences: unknown, slot: FramingSlot, framing: unknown) => ({
  ...record(preferences),
  ...framingPrefs(slot, framing),
});

/** The initial state of the avatar editor: the full picture if it was kept, else the cropped one. */
export function avatarEditorStart(profile: unknown) {
  const { avatar, avatarOriginal } = record(profile);
  const original = text(avatarOriginal).trim();
  return original
    ? { src: original, framing: framingOf(profile, "avatar") }
    : { src: text(avatar).trim() || null, framing: { ...DEFAULT_FRAMING } };
}

/** Where to render the picture, in percent of its box, and the picture's position inside. */
export function framedLayout(framing: unknown) {
  const { x, y, zoom } = normalizeFraming(framing);
  return {
    width: round(zoom * 100, 4),
    height: round(zoom * 100, 4),
    left: round(-x * (zoom - 1), 4),
    top: round(-y * (zoom - 1), 4),
    positionX: x,
    positionY: y,
  };
}

const percent = (value: number): `${number}%` => `${value}%`;

export function framedBoxStyle(framing: unknown) {
  const { left, top, width, height } = framedLayout(framing);
  return {
    position: "absolute" as const,
    left: percent(left),
    top: percent(top),
    width: percent(width),
    height: percent(height),
  };
}

export function framedContentPosition(framing: unknown) {
  const { x, y } = normalizeFraming(framing);
  return { left: percent(x), top: percent(y) };
}

/** The rendered size of a picture that covers the box at zoom 1. `aspect` is width divided by height. */
export function drawnSize(boxWidth: number, boxHeight: number, aspect: number, zoom: number) {
  const width = Math.max(boxWidth, boxHeight * aspect) * zoom;
  return { width, height: width / aspect };
}

export type Rect = { left: number; top: number; width: number; height: number };

/** The visible part of the picture, in fractions of its size. */
export function visibleRegion(boxAspect: number, aspect: number, framing: unknown): Rect {
  const { x, y, zoom } = normalizeFraming(framing);
  const drawn = drawnSize(boxAspect, 1, aspect, zoom);
  const width = boxAspect / drawn.width;
  const height = 1 / drawn.height;
  return { left: (x / 100) * (1 - width), top: (y / 100) * (1 - height), width, height };
}

/** The framing after a drag by `dx` and `dy`. */
export function dragFraming(
  framing: unknown,
  dx: number,
  dy: number,
  boxWidth: number,
  boxHeight: number,
  aspect: number,
) {
  const start = normalizeFraming(framing);
  if (!(aspect > 0 && boxWidth > 0 && boxHeight > 0)) return start;
  const drawn = drawnSize(boxWidth, boxHeight, aspect, start.zoom);
  const overX = drawn.width - boxWidth;
  const overY = drawn.height - boxHeight;
  return normalizeFraming({
    x: overX > 0.5 ? start.x - (dx / overX) * 100 : start.x,
    y: overY > 0.5 ? start.y - (dy / overY) * 100 : start.y,
    zoom: start.zoom,
  });
}

export function snapFraming(value: unknown, threshold = SNAP_THRESHOLD) {
  const framing = normalizeFraming(value);
  const snappedX = Math.abs(framing.x - 50) <= threshold;
  const snappedY = Math.abs(framing.y - 50) <= threshold;
  return {
    framing: { ...framing, x: snappedX ? 50 : framing.x, y: snappedY ? 50 : framing.y },
    snappedX,
    snappedY,
  };
}

export const centreFraming = (framing: unknown): Framing => ({ x: 50, y: 50, zoom: normalizeFraming(framing).zoom });

export const zoomFraming = (framing: unknown, zoom: unknown) =>
  normalizeFraming({ ...normalizeFraming(framing), zoom });

export const pinchZoom = (zoom: number, startDistance: number, distance: number) =>
  normalizeFraming({ zoom: startDistance > 0 && distance > 0 ? (zoom * distance) / startDistance : zoom }).zoom;

export const wheelZoom = (zoom: number, delta: number) =>
  normalizeFraming({ zoom: zoom * Math.exp(-delta * 0.0015) }).zoom;

/** The visible part of the picture in a box of this shape, in whole pixels. */
export function framedCrop(pictureWidth: number, pictureHeight: number, framing: unknown, boxAspect: number) {
  const { left, top, width, height } = visibleRegion(boxAspect, pictureWidth / pictureHeight, framing);
  const originX = Math.round(left * pictureWidth);
  const originY = Math.round(top * pictureHeight);
  return {
    originX,
    originY,
    width: clamp(Math.round(width * pictureWidth), 1, pictureWidth - originX),
    height: clamp(Math.round(height * pictureHeight), 1, pictureHeight - originY),
  };
}

/** The visible square of the picture in a round avatar, in whole pixels. */
export function avatarCropRect(pictureWidth: number, pictureHeight: number, framing: unknown) {
  const w = Math.max(1, Math.round(pictureWidth));
  const h = Math.max(1, Math.round(pictureHeight));
  const region = visibleRegion(1, w / h, framing);
  const side = clamp(Math.round(Math.min(region.width * w, region.height * h)), 1, Math.min(w, h));
  return {
    x: clamp(Math.round(region.left * w), 0, w - side),
    y: clamp(Math.round(region.top * h), 0, h - side),
    width: side,
    height: side,
  };
}
