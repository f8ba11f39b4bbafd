import {
  badgeMemberOf,
  foundingPlateOf,
  hasNameBadges,
  levelOf,
  levelTitleOf,
  memberFromFlat,
  nameBadgesOf,
  plateCardLine,
  plateText,
  supporterCohortOf,
  supporterExplainer,
  trueLevelOf,
  withFlatBadges,
} from "./badges.rules";

test.each([
  [{ level: 12.7 }, 12],
  [{ level: "7" }, 7],
  [{ level: 5000 }, 999],
  [{ level: null, userLevel: 8 }, 8],
  [{ level: "", userLevel: 8 }, null],
  [{ level: 0 }, null],
  [{ level: true }, null],
  [{ level: "high" }, null],
  [{ level: 12, accountGone: "former" }, null],
  [{ level: 12, profileKind: "organizer" }, null],
  [[{ level: 12 }], null],
  ["12", null],
])("the level of %j is %p", (person, level) => {
  expect(levelOf(person)).toBe(level);
});

test("the reached level counts only when it is higher than the one shown, and a title only with a level", () => {
  expect([40, 12, "40", 1000].map((trueLevel) => trueLevelOf({ level: 12, trueLevel }))).toEqual([
    40,
    null,
    null,
    null,
  ]);
  expect(levelTitleOf({ levelTitle: "Night Shift" })).toBeNull();
  expect(levelTitleOf({ level: 3, userLevelTitle: "Night Shift" })).toBe("Night Shift");
});

test.each([
  [{ cohort: " founding " }, "founding"],
  [{ cohort: "  " }, null],
  [{ cohort: 3 }, null],
  [["founding"], null],
])("the supporter record %j gives the cohort %p", (supporter, cohort) => {
  expect(supporterCohortOf({ supporter })).toBe(cohort);
});

test("a founding plate has a number from 1 to 100, and shows its date if that is known", () => {
  const plate = (number: unknown, awardedOn?: string) => foundingPlateOf({ foundingPlate: { number, awardedOn } });
  expect([0, 101, 7.5, "7"].map((number) => plate(number))).toEqual([null, null, null, null]);
  expect(plate(7, "2025-3-7")).toEqual({ number: 7, awardedOn: null });
  expect(plateText(7)).toBe("ZV·007");
  expect(["2025-01-09", "2025-13-09", null].map((awardedOn) => plateCardLine({ number: 42, awardedOn }))).toEqual([
    "Founding member #042 of 100 · awarded Jan 9, 2025",
    "Founding member #042 of 100",
    "Founding member #042 of 100",
  ]);
});

test("organizers' pages, closed accounts and invalid records have no badges", () => {
  const none = { staff: null, supporterCohort: null, level: null, memberType: null, foundingPlate: null };
  const badges = { level: 12, memberType: "driver", isVerifiedEmployee: true };
  expect(nameBadgesOf({ ...badges, profileKind: "organizer" })).toMatchObject({ ...none, organizer: true });
  for (const person of [{ ...badges, accountGone: "terminated" }, [badges], "driver", null]) {
    expect(nameBadgesOf(person)).toMatchObject({ ...none, organizer: false });
    expect(hasNameBadges(person)).toBe(false);
  }
  expect(hasNameBadges(badges)).toBe(true);
});

test("the prefixed staff field is used only when the record itself has none", () => {
  expect(nameBadgesOf({ userIsVerifiedEmployee: true }).staff).toBe("Zentrova");
  expect(nameBadgesOf({ isVerifiedEmployee: false, userIsVerifiedEmployee: true }).staff).toBeNull();
});

test("badge data is found in nested records and in prefixed fields", () => {
  const row = { userLevel: null, userMemberType: "driver", author: { id: "a" }, reviewer: { level: 4 } };
  expect(memberFromFlat(row, "user")).toEqual({ level: null, memberType: "driver" });
  expect(memberFromFlat(row, "actor")).toEqual({});
  expect(withFlatBadges({ level: 3, memberType: null }, row, "user")).toEqual({ level: 3, memberType: "driver" });
  const places = { nested: ["author", "reviewer"], prefixes: ["user"] };
  expect(badgeMemberOf(row, places)).toEqual({ level: 4 });
  expect(badgeMemberOf({ ...row, reviewer: null }, places)).toEqual({ level: null, memberType: "driver" });
  expect(badgeMemberOf(row, { ...places, gone: true })).toEqual({ accountGone: "former" });
});

test.each([
  ["founding", " Marit ", false, /^Marit backed Zentrova/],
  ["founding", " ", false, /^They backed/],
  ["founding", "Marit", true, /^You backed/],
  ["2026", "Marit", false, /^They help keep/],
  ["2026", "Marit", true, /^You help keep/],
])("the explanation of a %s badge of %p (own: %p)", (cohort, name, own, words) => {
  expect(supporterExplainer(cohort, name, own)).toMatch(words);
});
