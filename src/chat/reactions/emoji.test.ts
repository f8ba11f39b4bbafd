import { REACTION_CATEGORIES } from "./emoji.rules";

test("the grid has 187 different emoji, each a single character", () => {
  const emojis = REACTION_CATEGORIES.flatMap((group) => group.emojis);
  expect(new Set(emojis).size).toBe(187);
  expect(emojis.filter((emoji) => [...new Intl.Segmenter().segment(emoji)].length !== 1)).toEqual([]);
});
