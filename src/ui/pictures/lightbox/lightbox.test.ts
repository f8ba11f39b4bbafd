import { fitted, follow, pulledToClose, within } from "./lightbox.rules";

test.each([
  [-90, 1, true],
  [-89, 1, false],
  [-200, 1.02, false],
  [-120, undefined, true],
  [-120, Number.NaN, true],
])("a photo at offset %s and zoom %s closes: %s", (offset, zoom, closes) => {
  expect(pulledToClose(offset, zoom)).toBe(closes);
});

const page = { width: 400, height: 800 };
const fingers = (x: number, y: number, spread = 0) => ({ count: spread ? 2 : 1, x, y, spread });

test("zooming with two fingers keeps the point between them in place", () => {
  const start = { x: 0, y: 0, zoom: 1 };
  expect(follow(start, fingers(300, 400, 100), fingers(300, 400, 200), page)).toEqual({ x: -100, y: 0, zoom: 2 });
  expect(follow(start, fingers(200, 400, 100), fingers(200, 400, 900), page).zoom).toBe(3);
  expect(follow({ ...start, zoom: 2 }, fingers(0, 0), fingers(30, -20), page)).toEqual({ x: 30, y: -20, zoom: 2 });
});

test("a photo can't be dragged off its page", () => {
  const picture = fitted(2, { width: 400, height: 640 });
  expect(picture).toEqual({ width: 400, height: 200 });
  expect(within({ x: 500, y: 70, zoom: 2 }, picture, page)).toEqual({ x: 200, y: 0, zoom: 2 });
});
