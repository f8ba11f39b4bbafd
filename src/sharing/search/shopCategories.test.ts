import { partnerMatches, shopCategoryChips } from "./shopCategories.rules";

test("category chips are sorted by count, then by label, and shown only when there are several", () => {
  const labels = (...categories: string[]) =>
    shopCategoryChips(categories.map((category) => ({ kind: "shop", category }))).map(({ label }) => label);
  expect(labels("detailing", " BODY", "mobile_welding", "Mobile_Welding", "")).toEqual([
    "Mobile welding",
    "Body shop",
    "Detailing",
  ]);
  expect(labels("wrap", "Wrap", "")).toEqual([]);
  expect(
    ["@DYNO", "joe’s", "@", "wrap"].map((query) => partnerMatches({ name: "At Joe's", category: "tuning" }, query)),
  ).toEqual([true, true, true, false]);
});
