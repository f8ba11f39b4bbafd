import { buildLinkLabel, entryReport, withAuthors } from "./entryPage.rules";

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
