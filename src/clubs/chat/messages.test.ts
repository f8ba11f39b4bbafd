import { mergeMessages, normalizeClubChatMessage, readMessagesPage } from "./messages.rules";

test("an incomplete row becomes a message with default values that its sender has read", () => {
  const row = {
    id: "m",
    senderUserId: "u",
    type: "share",
    deletedAt: "x",
    createdAt: "never",
    replyTo: { id: "r", type: "share" },
  };
  expect(normalizeClubChatMessage({ ...row, reactions: { a: { emoji: "🔥" }, b: {} } })).toMatchObject({
    userId: "u",
    readBy: ["u"],
    type: "text",
    deleted: true,
    timestamp: 0,
    replyTo: { type: "share" },
    reactions: { a: { emoji: "🔥", at: 0 } },
  });
});

test.each([
  [{ hasMore: true }, null],
  [{ messages: [{ id: "m", createdAt: "t" }] }, "t"],
  [{ messages: [{ id: "m", createdAt: "t" }], hasMore: false, nextBefore: "n" }, null],
])("the page %j continues before %s", (body, nextBefore) => {
  expect(readMessagesPage(body, 1)).toMatchObject({ nextBefore, hasMore: nextBefore !== null });
});

test("merging replaces older copies and sorts by time", () => {
  const [old, edited, first] = [
    { id: "b", createdAt: "2" },
    { id: "b", createdAt: "2", edited: true },
    { id: "a", createdAt: "1" },
  ];
  expect(mergeMessages([old], [edited, first])).toEqual([first, edited]);
});
