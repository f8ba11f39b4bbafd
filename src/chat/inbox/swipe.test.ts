import { canSwipeDelete, dragOffset, settle, shouldClaim } from "./swipe.rules";

test.each([
  [-12, 0, false, false],
  [-13, 0, false, true],
  [13, 0, false, false],
  [13, 0, true, true],
  [-20, 14, false, false],
])("a drag of %s, %s on a row (open: %s) is claimed as a swipe: %s", (dx, dy, open, taken) => {
  expect(shouldClaim(dx, dy, open)).toBe(taken);
});

test("a row never moves right, resists beyond its action, and snaps open or closed by speed, else by position", () => {
  expect([30, -50, -100, -200].map((dx) => dragOffset(0, dx))).toEqual([0, -50, -92.2, -110]);
  const ends = [settle(-30, 0), settle(-10, -0.6), settle(-80, 0.6), settle(-40, 0.5)];
  expect(ends).toEqual(["closed", "open", "closed", "open"]);
});

test.each([
  [{}, true],
  [{ isGroup: true }, false],
  [{ isGroup: true, boothId: "b" }, true],
  [{ boothSnapshot: { id: "b" }, viewerSide: "shop" }, false],
])("%j can be deleted: %s", (conversation, can) => expect(canSwipeDelete(conversation)).toBe(can));
