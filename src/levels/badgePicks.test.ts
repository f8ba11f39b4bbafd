import {
  badgePickerState,
  hiddenNameBadgeCount,
  nameBadgeLabel,
  normalizeBadgePicks,
  parseBadgeSetting,
  selectNameBadges,
  toggleBadgePick,
} from "./badgePicks.rules";

test.each([
  [{ staff: 1, level: 12, supporter: 1 }, null, ["staff", "level"], 1],
  [{ memberType: "brand", level: 12, plate: 1 }, null, ["memberType", "level"], 1],
  [{ memberType: "driver", level: 12, supporter: 1, plate: 1 }, undefined, ["level", "supporter"], 2],
  [{ memberType: "spotter", signature: 1 }, "level", ["memberType", "signature"], 0],
  [{ memberType: "booth" }, null, [], 0],
  [{ level: 12, staff: 1 }, ["signature", "level", "staff"], ["level"], 1],
  [{ level: 12, plate: 1 }, ["plate", "level"], ["plate", "level"], 0],
  [{ level: 12, plate: 1 }, [], [], 2],
])("holding %j with the picks %j shows %j", (holdings, picks, shown, hidden) => {
  expect(selectNameBadges(holdings, picks)).toEqual(shown);
  expect(hiddenNameBadgeCount(holdings, picks)).toBe(hidden);
});

test("only known badges can be selected, each once, two at most", () => {
  expect([["level", "level", "plate"], [" plate "], [4, "car", "staff"], "level"].map(normalizeBadgePicks)).toEqual([
    ["level", "plate"],
    ["plate"],
    ["staff"],
    null,
  ]);
});

test("a third selection replaces the oldest", () => {
  expect(toggleBadgePick([], "plate")).toEqual(["plate"]);
  expect(toggleBadgePick(["level", "plate"], "staff")).toEqual(["plate", "staff"]);
  expect(toggleBadgePick(["level", "plate"], "level")).toEqual(["plate"]);
});

test.each([
  [{ held: ["plate", "staff", "car", "plate"], picks: null }, { held: ["staff", "plate"], picks: null }, "default"],
  [{ held: ["level"], picks: ["plate", "level"] }, { held: ["level"], picks: ["level"] }, "chosen"],
  [{ held: [], picks: ["level"] }, { held: [], picks: [] }, "none"],
])("the stored setting %j is read", (stored, setting, state) => {
  expect(parseBadgeSetting(stored)).toEqual(setting);
  expect(badgePickerState(parseBadgeSetting(stored)?.picks ?? null)).toBe(state);
});

test("invalid settings are refused, and a type badge without a type has a general label", () => {
  expect([{ held: "staff" }, [], null].map(parseBadgeSetting)).toEqual([null, null, null]);
  expect([nameBadgeLabel("memberType"), nameBadgeLabel("memberType", { memberType: "brand" })]).toEqual([
    "Driver / Spotter",
    "Brand",
  ]);
});
