import { movedBeyondSlop } from "./tap.rules";

test("a touch that moves up to ten points is a tap", () => {
  expect(movedBeyondSlop({ x: 0, y: 0 }, { x: 6, y: 8 })).toBe(false);
  expect(movedBeyondSlop({ x: 0, y: 0 }, { x: 6, y: 9 })).toBe(true);
});
