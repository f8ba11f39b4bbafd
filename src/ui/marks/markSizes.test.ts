import { officialClubMarkMargin, officialClubMarkSize, organizerFontSize } from "./markSizes.rules";

test("badge sizes follow the name's font size", () => {
  expect([14, 13, 16].map(organizerFontSize)).toEqual([9, 8.5, 10]);
  expect([15, 12, 22, 0, -3, "x", "18"].map(officialClubMarkSize)).toEqual([12, 10, 18, 12, 12, 12, 14]);
  expect([12, 18, 10].map(officialClubMarkMargin)).toEqual([4, 5, 3]);
});
