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
      for (let step = 1; step <= steps; step++) {
        const along = (a: number, b: number) => a + ((b - a) * step) / steps;
        at = { x: along(from.x, end.x), y: along(from.y, end.y) };
        await touch("touchMove", [at]);
      }
    },
    lift: () => touch("touchEnd", []),
  };
}
