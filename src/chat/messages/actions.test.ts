import type { ChatMessage } from "../types.rules";
import { canDeleteOwnMessage, canEditMessage, messageActions } from "./actions.rules";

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
