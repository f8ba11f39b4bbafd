import { matchSymptomToCategory, nextAvailableLabel, readBoardShops } from "./board.rules";

test.each([
  ["Check engine light is on", "engine_diagnostic"],
  ["oil change and BRAKE pads", "oil_change"],
  ["flat wash", "tires"],
  ["headlight cracked", "ac_heat"],
  ["paint scratch on the back door", "bodywork"],
  ["my car makes a weird noise", null],
])("the symptom %j matches the category %s", (symptom, category) => {
  expect(matchSymptomToCategory(symptom)).toBe(category);
});

test.each([
  [new Date(2026, 5, 1, 8), new Date(2026, 5, 1, 22), /^Today · 10:00/],
  [new Date(2026, 5, 1, 22), new Date(2026, 5, 2, 9), /^Tomorrow · 9:00/],
  [new Date(2026, 5, 1, 22), new Date(2026, 5, 3, 1), /^Wed, Jun 3 · 1:00/],
  [new Date(2026, 5, 1), null, /^Call for availability$/],
])("at %s, an opening at %s is labelled by its calendar day", (now, at, label) => {
  expect(nextAvailableLabel(at?.toISOString(), now.getTime())).toMatch(label);
});

test("a result without a shop id is dropped, and the entry's instant flag wins", () => {
  const results = [
    { shop: { name: "None" } },
    { instantBook: false, shop: { id: 7, instantBook: true, averageRating: 0 } },
  ];
  expect(readBoardShops({ data: { results } })).toMatchObject([{ shopId: "7", instantBook: false, rating: undefined }]);
});
