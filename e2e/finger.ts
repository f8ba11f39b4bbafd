import type { Page } from "@playwright/test";

type Point = { x: number; y: number };

/** The distance at which every swipe of the app has begun. */
const SWIPE = 16;

/** Puts one finger on the page. It reports each point on its way, as a phone does. */
export async function putFinger(page: Page, start: Point) {
  const devtools = await page.context().newCDPSession(page);
  let latest = 0;
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", points: Point[]) => {
    // The app drops a move that has the same time as the one before, as two in a batch can have.
    latest = Math.max(Date.now(), latest + 1);
    return devtools.send("Input.dispatchTouchEvent", { type, touchPoints: points, timestamp: latest / 1000 });
  };
  let at = start;
  await touch("touchStart", [at]);
  return {
    async moveTo(end: Point, steps = 30) {
      const from = at;
      const moveTo = (step: number) => {
        const along = (a: number, b: number) => a + ((b - a) * step) / steps;
        return touch("touchMove", [{ x: along(from.x, end.x), y: along(from.y, end.y) }]);
      };
      // Sends the moves in two batches, split where the swipe begins. On a slow machine, awaiting each move would make
      // the start a long press. In a single batch, the browser may merge all moves into one.
      const all = Array.from({ length: steps }, (_, step) => step + 1);
      const first = Math.ceil((steps * SWIPE) / Math.max(SWIPE, Math.hypot(end.x - from.x, end.y - from.y)));
      await Promise.all(all.slice(0, first).map(moveTo));
      await Promise.all(all.slice(first).map(moveTo));
      at = end;
    },
    lift: () => touch("touchEnd", []),
  };
}
