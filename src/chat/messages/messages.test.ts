import type { ChatMessage } from "../types.rules";
import { canDeleteOwnMessage, canEditMessage, messageActions } from "./actions.rules";
import { dayKey, dayLabel, placeInThread } from "./days.rules";
import { localReplySnapshot, quoteLabel, replyOf } from "./replies.rules";

const message = (fields: Partial<ChatMessage>): ChatMessage => ({
  id: "m",
  content: "Hi",
  senderUserId: "me",
  timestamp: 1000,
  ...fields,
});
const ALL = { canReply: true, canEdit: true, canReact: true, canDeleteOwn: true };

test.each([
  [{}, ALL, "reply edit copy deleteOwn"],
  [{ type: "image" }, ALL, "reply deleteOwn"],
  [{}, { ...ALL, share: true }, "reply copyLink deleteOwn"],
  [
    { senderUserId: "b" },
    { ...ALL, canPin: true, canMute: true, canDelete: true, reacted: true },
    "reply copy pin delete unreact mute report",
  ],
  [{ status: "failed" }, ALL, "retry copy discard"],
  [{ status: "pending" }, { share: true }, "copyLink"],
  [{ id: "temp-1" }, { ...ALL, canEdit: false }, "copy"],
  [{ senderUserId: "b" }, { ...ALL, deleted: true }, "report"],
  [{}, { ...ALL, deleted: true }, ""],
])("the actions of %j with %j", (fields, facts, actions) => {
  expect(messageActions(message(fields), "me", facts).join(" ")).toBe(actions);
});

test.each([
  [61_000, true],
  [61_001, false],
])("at %i ms, the viewer's own message can be edited and deleted: %p", (now, can) => {
  const sent = message({ timestamp: "1000" });
  expect([canEditMessage(sent, "me", now), canDeleteOwnMessage(sent, "me", now)]).toEqual([can, can]);
});

test.each([
  ["17T00:00", /^Today$/],
  ["16T23:59", /^Yesterday$/],
  ["12T08:00", /^Saturday$/],
  ["11T23:00", /2026/],
])("the day label of December %s is %p", (day, label) => {
  const key = dayKey(message({ timestamp: 0, createdAt: `2026-12-${day}` }));
  expect(dayLabel(key, Date.parse("2026-12-17T10:00"))).toMatch(label);
});

test("a note stays with its shared item across midnight, while any other message starts a new day", () => {
  const [item, next] = ["16T23:59", "17T00:01"].map((day) => message({ timestamp: Date.parse(`2026-12-${day}`) })) as [
    ChatMessage,
    ChatMessage,
  ];
  expect(placeInThread({ ...next, noteFor: "m" }, item)).toEqual({ showDay: false, tucked: true, firstOfRun: false });
  expect(placeInThread(next, item)).toEqual({ showDay: true, tucked: false, firstOfRun: true });
});

test.each([
  [{ id: "q" }, null],
  [{ id: "q", preview: "Photo", type: "image", imageUrl: "http://a.example/a.jpg" }, { type: "image" }],
  [
    { id: "q", preview: "Photo", type: "image", imageUrl: "https://a.example/a.jpg", removed: true },
    { type: "text", removed: true },
  ],
])("the quote %j from the service is read", (replyTo, read) => {
  expect(replyOf(message({ replyTo }))).toEqual(
    read && { id: "q", senderId: "", senderName: null, preview: "Photo", at: 0, ...read },
  );
});

test("a shop's customer sees the shop's name on its quotes, and You on their own", () => {
  const participants = [{ userId: "b", displayName: " Rafael\nB " }];
  const quote = localReplySnapshot(message({ senderUserId: "b" }), { participants });
  const shop = { name: null, viewerIsShop: false };
  expect([
    quoteLabel(quote, "me", null),
    quoteLabel(quote, "me", participants, shop),
    quoteLabel(quote, "b", null, shop),
  ]).toEqual(["Rafael B", "The shop", "You"]);
});
