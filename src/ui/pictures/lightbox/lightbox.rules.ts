import { clamp } from "@/lib/numbers";
import type { Fingers } from "../fingers.rules";

/** The number of neighbouring pages on each side whose pictures are loaded. */
export const LIGHTBOX_PRELOAD = 1;
const PULL_TO_CLOSE = 90;
const MAX_ZOOM = 3;
const REST_ZOOM = 1.01;
const BEYOND_EDGE = 0.3;

export const atRest = (zoom?: number) => !Number.isFinite(zoom) || Number(zoom) <= REST_ZOOM;

/** `offset` is the photo's scroll position, which is negative while it is pulled down. */
export const pulledToClose = (offset: number, zoom?: number) => atRest(zoom) && offset <= -PULL_TO_CLOSE;

export type Size = { width: number; height: number };
/** A photo's position and zoom: `x` and `y` are the distance between its centre and the page's. */
export type Place = { x: number; y: number; zoom: number };

export const AT_REST: Place = { x: 0, y: 0, zoom: 1 };

/** Limits a photo's position so that it keeps covering its page. */
export function within(place: Place, picture: Size, page: Size): Place {
  const farX = Math.max(0, (picture.width * place.zoom - page.width) / 2);
  const farY = Math.max(0, (picture.height * place.zoom - page.height) / 2);
  return { zoom: place.zoom, x: clamp(place.x, -farX, farX), y: clamp(place.y, -farY, farY) };
}

/** The size of a picture that fits into a box. */
export function fitted(aspect: number, box: Size): Size {
  const width = Math.min(box.width, box.height * aspect);
  return { width, height: width / aspect };
}

/** The photo's position after a gesture that began at `from`: the point below the fingers stays below them. */
export function follow(start: Place, from: Fingers, to: Fingers, page: Size): Place {
  const spread = from.spread > 0 && to.spread > 0 ? to.spread / from.spread : 1;
  const zoom = clamp(start.zoom * spread, 1, MAX_ZOOM);
  const grown = zoom / start.zoom;
  return {
    zoom,
    x: to.x - page.width / 2 - grown * (from.x - page.width / 2 - start.x),
    y: to.y - page.height / 2 - grown * (from.y - page.height / 2 - start.y),
  };
}

/** A photo that isn't zoomed follows a pull down. Any other movement beyond the edges is damped. */
export function drawnAt(wanted: Place, allowed: Place): Place {
  const beyond = wanted.y - allowed.y;
  const free = beyond > 0 && atRest(wanted.zoom);
  return { ...allowed, y: allowed.y + beyond * (free ? 1 : BEYOND_EDGE) };
}
