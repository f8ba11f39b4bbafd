// Rules for pages side by side that follow a finger. Distances are in points, speeds in points per millisecond,
// positions in pages; right and down are positive.

import { clamp } from "@/lib/numbers";

export const FEED_TABS = ["Following", "For You", "Builds", "Clubs", "Shops", "Parts"] as const;
export const DEFAULT_FEED_TAB = "For You";
export const DEFAULT_TAB_INDEX = FEED_TABS.indexOf(DEFAULT_FEED_TAB);

export const PAGER_CLAIM_DX = 12;
export const PAGER_CLAIM_RATIO = 1.5;
export const PAGE_COMMIT_FRACTION = 0.3;
export const PAGE_FLING_VX = 0.45;
const VERTICAL_FAIL_DY = 10;
const RUBBER_BAND = 0.3;

export const shouldClaimPager = (dx: number, dy: number) =>
  Math.abs(dx) > PAGER_CLAIM_DX && Math.abs(dx) > PAGER_CLAIM_RATIO * Math.abs(dy);

export function pagerDecision(dx: number, dy: number) {
  if (shouldClaimPager(dx, dy)) return "claim";
  return Math.abs(dy) > VERTICAL_FAIL_DY ? "fail" : "wait";
}

export function dragPosition(start: number, dx: number, width: number, count: number) {
  if (!(width > 0)) return start;
  const last = count - 1;
  const position = start - dx / width;
  if (position < 0) return position * RUBBER_BAND;
  return position > last ? last + (position - last) * RUBBER_BAND : position;
}

/** The page to rest on after a release, at most one away. For a fast swipe only its direction counts. */
export function settlePage(position: number, vx: number, from: number, count: number) {
  const moved = position - from;
  let step = 0;
  if (vx <= -PAGE_FLING_VX) step = 1;
  else if (vx >= PAGE_FLING_VX) step = -1;
  else if (moved >= PAGE_COMMIT_FRACTION) step = 1;
  else if (moved <= -PAGE_COMMIT_FRACTION) step = -1;
  return clamp(from + step, 0, count - 1);
}

export const chipHighlightRange = (chip: number) => ({
  inputRange: [chip - 1, chip, chip + 1],
  outputRange: [0, 1, 0],
});

/** The scroll offset that centres a chip in its strip. */
export const chipStripOffset = (left: number, chip: number, strip: number, content: number) =>
  clamp(left + chip / 2 - strip / 2, 0, content - strip);

export function chipTransition(from: number, to: number) {
  if (from === to) return "none";
  return Math.abs(from - to) === 1 ? "slide" : "jump";
}

export const neighbours = (page: number, count: number) =>
  [page - 1, page + 1].filter((other) => other >= 0 && other < count);

/**
 * Adds a page and its neighbours to the mounted ones. Returns the same set when nothing changes, which avoids a render.
 */
export function withNeighbours(mounted: ReadonlySet<number>, page: number, count: number) {
  const wanted = [page, ...neighbours(page, count)];
  return wanted.every((one) => mounted.has(one)) ? mounted : new Set([...mounted, ...wanted]);
}

/** The neighbouring page that a drag reveals; null if there is none on that side. */
export function pageRevealed(from: number, dx: number, count: number) {
  const page = from - Math.sign(dx);
  return dx !== 0 && page >= 0 && page < count ? page : null;
}

/** False on Home, where a drag from the right edge changes the page. */
export const rightEdgeNotificationsEnabled = (path: string) => path !== "/";

export function pageAt(offset: number, width: number, count: number) {
  if (!(width > 0 && count > 0 && Number.isFinite(offset))) return 0;
  return clamp(Math.round(offset / width), 0, count - 1);
}
