import { parseFollowSuggestions, parseLocalSuggestions, toFollowSuggestion } from "./suggestions.rules";

const reason = (label: string, code = "c") => ({ code, label });

test("a suggestion has up to two reasons", () => {
  const read = (row: object) => toFollowSuggestion({ id: "a", ...row });
  const [one, two, three] = [reason("One"), reason("Two"), reason("Three")];
  expect(read({ reasons: [{ code: "x" }, one, two, three] })).toMatchObject({ reason: one, reasons: [one, two] });
  expect(read({ reason: one })).toMatchObject({ reason: one, reasons: [one] });
  expect(read({ reason: reason("x".repeat(60)) })?.reason?.label).toBe(`${"x".repeat(47)}…`);
  expect(read({ bio: " Two\n\n  lines ", username: "u", carMatch: { make: "Honda" } })).toMatchObject({
    name: "u",
    bio: "Two lines",
    reasons: [],
    carMatch: null,
  });
});

test.each([
  [{ success: true, data: { suggestions: [] } }, []],
  [{ success: true, data: { suggestions: [{ id: "a" }, { id: "a" }, { id: 7 }, { id: "b" }] } }, ["a", "b"]],
  [{ success: true, data: {} }, undefined],
  [{ success: 1, data: { suggestions: [] } }, undefined],
])("the follow suggestions in %j are read", (answer, ids) => {
  expect(parseFollowSuggestions(answer)?.map(({ id }) => id)).toEqual(ids);
});

test("nearby suggestions drop invalid numbers and rows without an id", () => {
  const near = { needsHomeArea: false, nearKm: 0, crews: {}, people: { items: [{}], widened: true } };
  expect(parseLocalSuggestions({ success: true, data: { ...near, needsHomeArea: undefined } })).toBeNull();
  expect(parseLocalSuggestions({ success: true, data: { ...near, crews: [] } })).toBeNull();
  expect(parseLocalSuggestions({ success: true, data: near })).toMatchObject({
    nearKm: 100,
    people: { items: [], widened: false },
  });
  const items = [
    { id: "a", distanceKm: 12.6, upcomingCount: 2.9, meetCount: "3", claimStatus: "claimed" },
    { id: "b", distanceKm: -1 },
  ];
  expect(parseLocalSuggestions({ success: true, data: { ...near, crews: { items } } })?.crews.items).toMatchObject([
    { name: "Crew", distanceKm: 13, upcomingCount: 2, meetCount: 0, claimed: true },
    { distanceKm: null, claimed: false },
  ]);
});
