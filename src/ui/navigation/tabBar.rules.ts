const TOP_ZONE = 24;
const DEADBAND = 6;
const END_BOUNCE = 2;

/** The tab bar hides while the member scrolls down, and returns when they scroll up. */
export function tabBarIntent({ y, dy, maxY }: { y: number; dy: number; maxY: number }) {
  if (y <= TOP_ZONE) return "show";
  if (maxY > 0 && y >= maxY - END_BOUNCE) return null;
  if (dy > DEADBAND) return "hide";
  return dy < -DEADBAND ? "show" : null;
}

/** The tab bar's height above the bottom edge, including the system's inset. */
export const tabBarSpace = (bottomInset: number) => 52 + Math.max(bottomInset, 10) + 1;
