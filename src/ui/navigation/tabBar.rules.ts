const TOP_ZONE = 24;
const DEADBAND = 6;
const END_BOUNCE = 2;

/** The tab bar makes way while someone reads on, and returns when they scroll back. */
export function tabBarIntent({ y, dy, maxY }: { y: number; dy: number; maxY: number }) {
  if (y <= TOP_ZONE) return "show";
  if (maxY > 0 && y >= maxY - END_BOUNCE) return null;
  if (dy > DEADBAND) return "hide";
  return dy < -DEADBAND ? "show" : null;
}

/** The room that the tab bar takes above the bottom edge. */
export const tabBarSpace = (bottomInset: number) => 52 + Math.max(bottomInset, 10) + 1;
