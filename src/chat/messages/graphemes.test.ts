import { clipGraphemes, graphemesWithoutSegmenter } from "./graphemes.rules";

test.each([
  ["👨\u200D👩\u200D👧", 1],
  ["e\u0301\u0323", 1],
  ["👍🏽", 1],
  ["\r\n", 1],
  ["🇨🇦🇳🇴", 2],
  ["🇨🇦🇳", 2],
  ["\t\u0301", 2],
])("without a segmenter %j has %i graphemes", (text, count) =>
  expect(graphemesWithoutSegmenter(text)).toHaveLength(count),
);

test("clipping counts the ellipsis and splits no emoji", () => {
  expect([3, 2, 1, 0].map((max) => clipGraphemes("👍🏽🇨🇦a", max))).toEqual(["👍🏽🇨🇦a", "👍🏽…", "…", ""]);
});
