import type { ChatMessage } from "../types.rules";
import { localReplySnapshot, quoteLabel, replyOf } from "./replies.rules";

const message = (fields: Partial<ChatMessage>): ChatMessage => ({
  id: "m",
  content: "Hi",
  senderUserId: "me",
  timestamp: 1000,
  ...fields,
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
