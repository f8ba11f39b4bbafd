import { entriesOfKind, entryDateOf, isValidDateInput, moveItem, tabFromParam } from "./journalKinds.rules";

test("a link's tab parameter selects a tab, else Build Updates opens", () => {
  expect(["Modifications", "Specs ", "comments", null].map(tabFromParam)).toEqual(["mods", "specs", "build", "build"]);
});

test.each([
  ["", true],
  ["1886-01-01", true],
  ["1885-12-31", false],
  ["2024-02-30", false],
  ["2024-6-01", false],
  ["2024-06-01 ", false],
])("the entry date %j is valid: %s", (date, valid) => expect(isValidDateInput(date)).toBe(valid));

test("build updates without a custom position come first, sorted by their own date", () => {
  const entries = [
    { id: "e9", sortOrder: 1 },
    { id: "e10", sortOrder: 1 },
    { id: "top", sortOrder: 2 },
    { id: "backdated", displayDate: "2020-01-01", createdAt: "2025-01-01T00:00:00Z" },
    { id: "new", displayDate: "soon", createdAt: "2024-01-01T00:00:00Z" },
    { id: "note", kind: "general" },
  ];
  expect(entriesOfKind(entries, "build").map(({ id }) => id)).toEqual(["new", "backdated", "top", "e10", "e9"]);
});

test("moving an item outside the list changes nothing", () => {
  expect(
    [
      [0, 2],
      [3, 0],
      [0, -1],
    ].map(([from = 0, to = 0]) => moveItem(["a", "b", "c"], from, to).join("")),
  ).toEqual(["bca", "abc", "abc"]);
});

test("a date stored as midnight in UTC is the same day in every time zone", () => {
  expect(entryDateOf({ displayDate: "2024-06-01T00:00:00.000Z" })).toBe("2024-06-01");
  expect(entryDateOf({ displayDate: "2024-06-01T00:00:01Z" })).toBe("2024-06-01T00:00:01Z");
});
