import { groupPreviewLine, normalizeGroup, validateGroupName } from "./groups.rules";
import { mergeMessages, normalizeClubChatMessage, readMessagesPage } from "./messages.rules";
import { applyLocalReads, normalizeClubChats } from "./summary.rules";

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

test("reading a group clears its unread count, but not when a newer message has come since", () => {
  const groups = ["g", "h"].map((id) => ({ id, unreadCount: 2, lastMessageAt: "2026-01-01T00:00:00.001Z" }));
  const summary = normalizeClubChats({ clubs: [{ club: { id: "c" }, groups, unreadTotal: 4 }] });
  expect(applyLocalReads(summary, { g: "2026-01-01T00:00:00.001Z" }).unreadTotal).toBe(2);
  expect(applyLocalReads(summary, { g: "2026-01-01T00:00:00.000Z" })).toBe(summary);
});

test("a group's name is limited in code points, and its row includes the mute state and a preview", () => {
  expect(["🚗".repeat(40), "🚗".repeat(41), " \n"].map((name) => !validateGroupName(name).error)).toEqual([
    true,
    false,
    false,
  ]);
  const group = normalizeGroup({
    id: "g",
    muted: true,
    adminOnly: true,
    lastMessagePreview: "a\n b",
    lastSenderName: "Sam",
  });
  expect(group).toMatchObject({ notify: "off", canPost: false });
  expect(group && groupPreviewLine(group, "me")).toBe("~Sam: a b");
});
