import { levelPicks, stepLevel } from "./perks.rules";

test.each([
  [37, [37, 25, 10, 5, 1]],
  [50, [50, 25, 10, 5, 1]],
  [72, [72, 50, 25, 10, 5, 1]],
  [1, [1]],
])("quick picks at level %i", (reached, picks) => {
  expect(levelPicks(reached)).toEqual(picks);
});

test.each([
  [null, -1, 36],
  [null, 1, 37],
  [37, 1, 37],
  [1, -1, 1],
] as const)("choosing from %p by %i of 37", (choice, by, next) => {
  expect(stepLevel(choice, by, 37)).toBe(next);
});
