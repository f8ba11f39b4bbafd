/** How far a finger may move and still make a tap. */
export const TAP_SLOP_PX = 10;

/** How long after a list scrolled a touch still counts as catching the list. */
export const SCROLL_CATCH_MS = 120;

export type Point = { x: number; y: number };

export const movedBeyondSlop = (from: Point, to: Point, limit = TAP_SLOP_PX) =>
  (to.x - from.x) ** 2 + (to.y - from.y) ** 2 > limit ** 2;
