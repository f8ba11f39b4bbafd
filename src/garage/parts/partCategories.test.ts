import {
  entryPartRows,
  groupPartsList,
  normalizePartCategory,
  PART_CATEGORY_LABELS,
  partPath,
  yearsLabel,
} from "./partCategories.rules";

const ID = "0A0A0A0A-0000-4000-8000-000000000000";

test("every label is recognised as its own category, and unknown ones as other", () => {
  expect(Object.values(PART_CATEGORY_LABELS).map(normalizePartCategory)).toEqual(Object.keys(PART_CATEGORY_LABELS));
  expect(["TYRE", "constructor", 4, ""].map(normalizePartCategory)).toEqual(["wheels", "other", "other", "other"]);
});

test.each(["a--b", "Capital", "../admin", "x".repeat(101)])(
  "the invalid slug %s is replaced by the id",
  (catalogPartSlug) => {
    expect(partPath({ catalogPartSlug, catalogPartId: ID })).toBe(`/parts/${ID.toLowerCase()}`);
    expect(partPath({ catalogPartSlug, catalogPartId: "7" })).toBeNull();
  },
);

test("a parts list is grouped in the catalog's order, without empty rows", () => {
  const { groups, ...counts } = groupPartsList([
    {},
    { name: "Coils", category: "suspension" },
    { catalogPartSlug: "k62", category: "boost" },
  ]);
  expect(groups.map(({ label, items }) => [label, items[0]?.index])).toEqual([
    ["Forced Induction", 2],
    ["Suspension", 1],
  ]);
  expect(counts).toEqual({ total: 2, linked: 1 });
});

test("an entry's part takes its name from the item when its own is blank", () => {
  expect(entryPartRows({ parts: [" ", "Pads"], items: [{ name: "Lines", catalogPartSlug: "lines" }] })).toEqual([
    { label: "Lines", href: "/parts/lines" },
    { label: "Pads", href: null },
  ]);
});

test("several years are shown as a range", () => {
  expect([[2021, 2019, 2020], [2020, 2020], []].map(yearsLabel)).toEqual(["2019–2021", "2020", ""]);
});
