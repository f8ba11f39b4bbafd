import { createDrag } from "./drag";
import { autoScrollStep, clampScroll, dragTarget, rowDragOffset } from "./drag.rules";

test.each([
  [2, 31, 2],
  [2, 32, 3],
  [2, -32, 2],
  [2, -33, 1],
  [0, -500, 0],
  [4, 500, 4],
  [3, Number.NaN, 3],
])("row %d of five, moved by %d, lands on %d", (from, travel, to) => expect(dragTarget(from, travel, 64, 5)).toBe(to));

test("the rows between start and target move to open a gap", () => {
  const offsets = (from: number, to: number) => [0, 1, 2, 3, 4].map((row) => rowDragOffset(row, from, to, 64));
  expect(offsets(1, 3)).toEqual([0, 0, -64, -64, 0]);
  expect(offsets(3, 1)).toEqual([0, 64, 64, 0, 0]);
  expect(offsets(2, 2)).toEqual([0, 0, 0, 0, 0]);
});

test.each([
  [36, 600, -8],
  [-50, 600, -16],
  [528, 600, 0],
  [564, 600, 8],
  [75, 150, 0],
  [150, 150, 16],
  [0, 0, 0],
])("a finger at %d in a list of height %d scrolls by %d", (y, height, step) =>
  expect(autoScrollStep(y, 0, height)).toBe(step),
);

test("automatic scrolling stops at the ends of the content", () => {
  expect([clampScroll(10, -16, 500), clampScroll(495, 16, 500), clampScroll(0, 16, -20)]).toEqual([0, 500, 0]);
});

test("a row held at the bottom edge scrolls the list to its end, and its move is reported once", () => {
  jest.useFakeTimers();
  const onMove = jest.fn();
  const drag = createDrag();
  drag.setRows({ count: 20, rowHeight: 64, onMove });
  drag.measured({ height: 600, contentHeight: 20 * 64 });
  drag.start(0, 32);
  drag.end();
  expect(onMove).not.toHaveBeenCalled();

  drag.start(0, 32);
  drag.move(560, 592);
  jest.advanceTimersByTime(3000);
  drag.end();
  expect(onMove.mock.calls).toEqual([[0, 19]]);
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});
