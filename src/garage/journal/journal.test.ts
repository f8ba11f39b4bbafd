import { modDetailRows, updateTypeLabel } from "./entries.rules";
import { buildLinkLabel, entryReport, withAuthors } from "./entry/entryPage.rules";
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

test("update types have readable labels", () => {
  expect(["GENERAL", "WHEELS_TIRES", "TRACK_DAY", null].map(updateTypeLabel)).toEqual([
    "Update",
    "Wheels & Tires",
    "Track Day",
    "Update",
  ]);
});

test("a date stored as midnight in UTC is the same day in every time zone", () => {
  expect(entryDateOf({ displayDate: "2024-06-01T00:00:00.000Z" })).toBe("2024-06-01");
  expect(entryDateOf({ displayDate: "2024-06-01T00:00:01Z" })).toBe("2024-06-01T00:00:01Z");
});

test("a modification's details leave out zeros, and keep the day of a date without a time", () => {
  expect(modDetailRows({ cost: 1250.5, mileageAtFitting: 0, installDate: "2024-06-01" })).toEqual([
    { label: "Cost", value: "$1,250.5" },
    { label: "Fitted", value: "Jun 1, 2024" },
  ]);
  expect(modDetailRows([{ name: "Legacy", fittedBy: "Me" }])).toEqual([]);
});

test.each([
  ["Chris", "Red E30", "Part of Chris’ Red E30"],
  ["Sam", "Red E30", "Part of Sam’s Red E30"],
  ["", "Red E30", "Part of Red E30"],
  ["Sam", "", "View the build"],
])("the link label for an entry by %j in %j is %s", (displayName, title, label) => {
  expect(buildLinkLabel({ id: "e", author: { displayName }, build: { title } })).toBe(label);
});

test("the author from the feed fills in the entry's name and up to five related entries by the same member", () => {
  const others = ["e", "1", "2", "3", "4", "5", "6"].map((id) => ({ id, userId: "u" }));
  const { entry, related } = withAuthors({ id: "e", userId: "u", author: {} }, others, { username: "sam" });
  expect(related).toEqual(others.slice(1, 6).map((other) => ({ ...other, author: { username: "sam" } })));
  expect(entryReport(entry)).toMatchObject({ contentOwnerName: "sam", contextUrl: "/post/e" });
});
