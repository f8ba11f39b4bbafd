import { prunePending, reactionLabel, reactorNames, summarizeReactions } from "./reactions.rules";

const REACTIONS = {
  a: { emoji: "👍" },
  b: { emoji: "🔥", at: "9" },
  c: { emoji: "😂", at: 7 },
  me: { emoji: "😂", at: 5 },
  d: { emoji: "😂", at: 7 },
  odd: "🔥",
};

test("reactions are sorted by count, then by their first time, with a missing time last", () => {
  expect(summarizeReactions(REACTIONS, "me").map(({ emoji, userIds }) => `${emoji} ${userIds}`)).toEqual([
    "😂 me,c,d",
    "🔥 b",
    "👍 a",
  ]);
});

test.each([
  [null, "You, Chidi and Someone reacted 😂"],
  [{ name: "Brass Nut", viewerIsShop: false }, "You and Brass Nut reacted 😂"],
])("with the shop %j, the reaction's label is %p", (shop, label) => {
  const [names = []] = summarizeReactions(REACTIONS, "me").map((chip) =>
    reactorNames(chip, [{ userId: "c", displayName: "Chidi" }], shop, "me"),
  );
  expect(reactionLabel("😂", names)).toBe(label);
});

test.each([
  [99, "🔥", 1],
  [100, "👍", 1],
  [100, "🔥", 0],
  [30_051, "👍", 0],
])("a page requested at %i that shows %s leaves %i pending", (startedAt, emoji, left) => {
  const pending = new Map([["m", { emoji: "🔥", at: 50, doneAt: 100, base: null }]]);
  expect(prunePending(pending, [{ id: "m", content: "", reactions: { me: { emoji } } }], "me", startedAt).size).toBe(
    left,
  );
});
