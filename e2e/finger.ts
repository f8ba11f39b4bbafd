import type { Page } from "@playwright/test";

type Point = { x: number; y: number };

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
      // One after the other, a slow machine's steps would make the start of a swipe a long press.
      const moves = Array.from({ length: steps }, (_, step) => {
        const along = (a: number, b: number) => a + ((b - a) * (step + 1)) / steps;
        return touch("touchMove", [{ x: along(from.x, end.x), y: along(from.y, end.y) }]);
      });
      at = end;
      await Promise.all(moves);
    },
    lift: () => touch("touchEnd", []),
  };
}
