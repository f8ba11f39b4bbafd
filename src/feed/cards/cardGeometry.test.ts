import { feedCaptionHeight, feedCardHeight, feedProductCardHeight, mediaCounterLabel } from "./cardGeometry.rules";

test.each([
  [1, {}, 443],
  [5, {}, 507],
  [0, {}, 182],
  [0, { bodyLines: null }, 182],
  [0, { chips: true }, 218],
  [0, { bodyLines: 0 }, 142],
  ["3", {}, 182],
  [Number.NaN, {}, 182],
])("a card with a width of 362, %p photos and %j has a height of %d", (photos, options, height) => {
  expect(feedCardHeight(362, photos, options)).toBe(height);
});

test("the heights of a product card, and for invalid sizes", () => {
  expect(feedProductCardHeight(362)).toBe(499);
  expect(feedCardHeight(20)).toBe(2 + 58 + 78 + 12 + 44);
  expect([0, 1, 5, Number.NaN].map(feedCaptionHeight)).toEqual([38, 58, 78, 38]);
});

test.each([
  [0, 1, null],
  [0, 5, "1 / 5"],
  [7, 5, "5 / 5"],
  [-3, 5, "1 / 5"],
  [Number.NaN, 5, "1 / 5"],
  [1.8, 4, "2 / 4"],
])("photo %d of %d is labelled %p", (index, photos, label) => {
  expect(mediaCounterLabel(index, photos)).toBe(label);
});
