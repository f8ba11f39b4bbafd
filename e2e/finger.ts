import type { Page } from "@playwright/test";

type Point = { x: number; y: number };

/** More than any of the app's swipes needs to begin. */
const SWIPE = 16;

/** One finger on the page. It reports each point to the page, as a phone does. */
export async function putFinger(page: Page, start: Point) {
  const devtools = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", points: Point[]) =>
    devtools.send("Input.dispatchTouchEvent", { type, touchPoints: points });
  let at = start;
  await touch("touchStart", [at]);
  return {
    async moveTo(end: Point, steps = 30) {
      const from = at;
      const moveTo = (step: number) => {
        const along = (a: number, b: number) => a + ((b - a) * step) / steps;
        return touch("touchMove", [{ x: along(from.x, end.x), y: along(from.y, end.y) }]);
      };
      // Each awaited, a slow machine's steps would make the start of a swipe a long press. All at once, a browser may
      // join them to a single move. So those that tell a swipe from a tap go first.
      const all = Array.from({ length: steps }, (_, step) => step + 1);
      const first = Math.ceil((steps * SWIPE) / Math.max(SWIPE, Math.hypot(end.x - from.x, end.y - from.y)));
      await Promise.all(all.slice(0, first).map(moveTo));
      await Promise.all(all.slice(first).map(moveTo));
      at = end;
    },
    lift: () => touch("touchEnd", []),
  };
}
