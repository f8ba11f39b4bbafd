import { record } from "@/lib/read";

/** The width of the delete action behind a row. An open row is moved left by this much. */
export const ACTION_WIDTH = 88;
const CLAIM_DX = 12;
const CLAIM_RATIO = 1.5;
const OPEN_FRACTION = 0.4;
const FLING_VX = 0.5;
const RUBBER_LIMIT = 1.25;
const RUBBER_FACTOR = 0.35;

/** A closed row takes drags to the left only. */
export const shouldClaim = (dx: number, dy: number, open: boolean) =>
  Math.abs(dx) > CLAIM_RATIO * Math.abs(dy) && (dx < -CLAIM_DX || (open && dx > CLAIM_DX));

export function dragOffset(rest: number, dx: number, width = ACTION_WIDTH) {
  const raw = Math.min(0, rest + dx);
  return raw >= -width ? raw : Math.max(-width * RUBBER_LIMIT, -width + (raw + width) * RUBBER_FACTOR);
}

export function settle(offset: number, vx: number, width = ACTION_WIDTH) {
  if (Math.abs(vx) > FLING_VX) return vx < 0 ? "open" : "closed";
  return -offset > width * OPEN_FRACTION ? "open" : "closed";
}

export function crossedReveal(previous: number, next: number, width = ACTION_WIDTH) {
  const line = -width * OPEN_FRACTION;
  return previous > line !== next > line;
}

export type OpenRowAction = { type: "open" | "close"; id: string } | { type: "closeAll" };

/** At most one row of a list is open. */
export function openRowReducer(openId: string | null, action: OpenRowAction) {
  if (action.type === "closeAll") return null;
  if (action.type === "open") return action.id;
  return openId === action.id ? null : openId;
}

/** A tap while a row is open only closes that row. */
export const tapIntent = (openId: string | null) => (openId ? "close" : "open");

export function canSwipeDelete(conversation: unknown) {
  if (!conversation) return false;
  const { boothId, boothSnapshot, viewerSide, isGroup } = record(conversation);
  const withShop = boothId || record(boothSnapshot).id || record(boothSnapshot).businessName;
  return withShop ? viewerSide !== "shop" : !isGroup;
}
