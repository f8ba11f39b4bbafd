import { insertMention, mentionMatches, mentionQuery } from "./mentions.rules";

test("a mention is found before the caret, never inside a word, and completed with one space", () => {
  expect([mentionQuery("hi @ma   there", 6), mentionQuery("a@ma"), mentionQuery("@ma x")]).toEqual([
    { start: 3, query: "ma" },
    null,
    null,
  ]);
  expect(insertMention("hi @ma   there", 3, "ma", "marit")).toEqual({ text: "hi @marit there", caret: 10 });
  const people = [
    { userId: "me", username: "max" },
    { userId: "a", displayName: "Mae" },
    { userId: "b", username: "b", displayName: "Marit" },
  ];
  expect(mentionMatches(people, "MA", "me")).toEqual([people[2]]);
});
