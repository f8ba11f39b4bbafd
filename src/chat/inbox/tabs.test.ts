import { readShopChatEntry } from "../shopChats.rules";
import { shopHasUnread } from "./tabs.rules";

test.each([
  [{ lastMessageAt: "2026-02" }, {}, true],
  [{ lastMessageAt: "2026-02" }, { g: "2026-02" }, false],
  [{ lastMessageAt: "2026-02", lastMessageUserId: "me" }, {}, false],
  [{}, {}, false],
])("a shop thread %j read at %j is unread: %s", (group, chatReads, isUnread) => {
  const entry = readShopChatEntry({ service: { id: "s" }, groups: [{ id: "g", ...group }], chatReads });
  expect(entry && shopHasUnread(entry, "me")).toBe(isUnread);
});
