import { clampRadius, joinBlock, radiusIsValid } from "./reach.rules";

test.each([
  [24.4, 25, false],
  [24.5, 25, true],
  [1000.5, 1000, false],
  [" 250 ", 250, true],
  ["250 km", 100, false],
  ["", 100, false],
])("the radius %j is clamped to %d (valid: %s)", (value, km, valid) => {
  expect([clampRadius(value), radiusIsValid(value)]).toEqual([km, valid]);
});

test.each([
  [{ scope: "local", inRange: false }, "OUT_OF_RANGE"],
  [{ scope: "local", inRange: null }, "HOME_AREA_REQUIRED"],
  [{ scope: "local" }, undefined],
  [{ scope: "local", listedAs: "global", inRange: false }, undefined],
])("joining %j is blocked by %s", (reach, code) => expect(joinBlock(reach)?.code).toBe(code));
