import { cityHidden, hideCityUpdate, homePromptDeferUpdate, homePromptDue, isHomeAreaRequired } from "./homeArea.rules";

const HOUR = 3_600_000;
const now = Date.parse("2026-09-01T12:00:00Z");
const me = { id: "a", accountType: "individual", accountStatus: "active" };
const putOff = (hours: number) => homePromptDeferUpdate(new Date(now - hours * HOUR).toISOString());

test.each([
  ["a member without a home", me, {}, true],
  ["one who put it off 71 hours ago", { ...me, ...putOff(71) }, {}, false],
  ["one who put it off 73 hours ago", { ...me, ...putOff(73) }, {}, true],
  ["one whose phone was ahead when they did", { ...me, ...putOff(-5) }, {}, false],
  ["one who put it off just now", me, { deferred: true }, false],
  ["one in the middle of the first steps", me, { onboarding: true }, false],
  ["one with a home", { ...me, homeLocation: { label: "Toronto, ON" } }, {}, false],
  ["one with an older city", { ...me, city: "Toronto" }, {}, false],
  ["a company", { ...me, accountType: "Business" }, {}, false],
  ["an organizer page", { ...me, profileKind: "organizer" }, {}, false],
  ["a suspended member", { ...me, accountStatus: "suspended" }, {}, false],
  ["nobody", null, {}, false],
])("the home area of %s", (_, profile, flags, due) => {
  expect(homePromptDue({ me: profile, now, ...flags })).toBe(due);
});

test.each([
  [{ code: "HOME_AREA_REQUIRED" }, true],
  [new Error("400 HOME_AREA_REQUIRED: set it first"), true],
  ["HOME_AREA_REQUIRED", true],
  [new Error("No"), false],
  [null, false],
])("the profile %p must be asked for a home area: %p", (error, asks) => {
  expect(isHomeAreaRequired(error)).toBe(asks);
});

test("a city is shown until it is hidden", () => {
  expect(cityHidden({})).toBe(false);
  expect(cityHidden(hideCityUpdate(true))).toBe(true);
  expect(cityHidden(hideCityUpdate(false))).toBe(false);
});
