import {
  displayedLevelTitle,
  hiddenTrueLevel,
  levelBadgeLabel,
  levelFromXp,
  levelLabel,
  levelProgress,
  levelReveal,
  levelTitleOverrideApplies,
  normalizeLevelTitle,
  titleForLevel,
  xpForLevel,
} from "./levels.rules";

test.each([
  [0, 1],
  [24, 1],
  [-5, 1],
  ["many", 1],
  [25, 2],
  [100, 3],
  [2_024, 9],
  [2_025, 10],
  [24_900_099, 998],
  [24_900_100, 999],
  [9e9, 999],
])("%p XP make level %d", (xp, level) => {
  expect(levelFromXp(xp)).toBe(level);
});

test("a level outside the curve is limited to the nearest one", () => {
  expect([-3, 0, 2.9, 10, 1000].map(xpForLevel)).toEqual([0, 0, 25, 2_025, 24_900_100]);
  expect([Number.NaN, 9, 10, 199, 999].map(titleForLevel)).toEqual([
    "Rookie",
    "Rookie",
    "Enthusiast",
    "Local Guide",
    "Ambassador",
  ]);
});

test.each([
  ["  Night   Shift ", "Night Shift"],
  ["Müller’s №1", null],
  ["Müller’s 1", "Müller’s 1"],
  ["Гонщик", "Гонщик"],
  ["雪道 ٣", "雪道 ٣"],
  ["𠮷野", "𠮷野"],
  ["Cafe\u0301", null],
  ["!!!", null],
  ["   ", null],
  ["Fast 🏁", null],
  ["a\tb", null],
  ["<b>", null],
  ["a".repeat(24), "a".repeat(24)],
  ["a".repeat(25), null],
  [12, null],
])("the custom title %p is read as %p", (typed, title) => {
  expect(normalizeLevelTitle(typed)).toBe(title);
});

test("a custom title accepts every letter and number that this JavaScript engine knows, and no other characters", () => {
  // Built at run time, since literals are compiled to the tables of another Unicode version.
  const isOneOf = (categories: string) => new RegExp(`[${categories}]`, "u");
  const isLetter = isOneOf("\\p{L}\\p{N}");
  // Characters unknown to this engine may be letters in a newer Unicode version.
  const isUnknown = isOneOf("\\p{Cn}\\p{Cs}");
  const wrong: string[] = [];
  for (let code = 0; code <= 0x10ffff; code++) {
    const sign = String.fromCodePoint(code);
    if (isUnknown.test(sign) || " !&',-.:?’".includes(sign)) continue;
    if ((normalizeLevelTitle(`a${sign}a`) !== null) !== isLetter.test(sign)) wrong.push(code.toString(16));
  }
  expect(wrong).toEqual([]);
});

test("a custom title shows only for a valid level above the minimum", () => {
  expect(displayedLevelTitle(12, "Night Shift")).toBe("Night Shift");
  expect(displayedLevelTitle(12, "  ")).toBe("Enthusiast");
  expect(displayedLevelTitle(12.5, "Night Shift")).toBe("Enthusiast");
  expect([49, 50].map((level) => levelTitleOverrideApplies(level, 50))).toEqual([false, true]);
  expect(["", true, null, "12"].map((level) => levelTitleOverrideApplies(level))).toEqual([false, false, false, true]);
});

test("the labels of the level shown and of the level reached", () => {
  expect([12.7, "12", null, undefined, "high"].map(levelBadgeLabel)).toEqual(["LVL 12", "LVL 12", null, null, null]);
  expect([hiddenTrueLevel(12, 12), hiddenTrueLevel(12, 1000), hiddenTrueLevel(12, "40")]).toEqual([null, null, null]);
  expect(hiddenTrueLevel(12.9, 13)).toBe(13);
  expect(levelReveal(12, 40)).toEqual({
    heading: "True level 40 · Regular",
    line: "Stuck on LVL 12 by choice. The XP never stopped.",
  });
});

test("the long label has the level and its title", () => {
  expect([
    levelLabel(12, "Local Guide"),
    levelLabel(0, ""),
    levelLabel(7, { en: "Rookie" }),
    levelLabel(null, "x"),
  ]).toEqual(["LV 12 · LOCAL GUIDE", "LV 0", "LV 7", null]);
});

test.each([
  [60, { level: 2, floor: 25, nextLevel: 3, toNext: 40, percent: 46, atCap: false }],
  [-5, { level: 1, xp: 0, floor: 0, nextLevel: 2, toNext: 25, percent: 0, atCap: false }],
  [25_000_000, { level: 999, nextLevel: null, toNext: 0, percent: 100, atCap: true }],
])("the level and progress are calculated for %d XP", (xp, progress) => {
  expect(levelProgress(xp)).toMatchObject(progress);
});
