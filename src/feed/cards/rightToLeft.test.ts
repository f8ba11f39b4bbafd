import { startsRightToLeft } from "./rightToLeft.rules";

test("a text's first letter sets its direction", () => {
  expect([startsRightToLeft("🚗 2024 سيارتي new"), startsRightToLeft("My سيارتي"), startsRightToLeft("!")]).toEqual([
    true,
    false,
    false,
  ]);
});
