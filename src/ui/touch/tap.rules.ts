/** How far a touch may move and still count as a tap. */
export const TAP_SLOP_PX = 10;

/** A touch this soon after a scroll event counts as stopping the list. */
export const SCROLL_CATCH_MS = 120;

export type Point = { x: number; y: number };

export const movedBeyondSlop = (from: Point, to: Point, limit = TAP_SLOP_PX) =>
  (to.x - from.x) ** 2 + (to.y - from.y) ** 2 > limit ** 2;
