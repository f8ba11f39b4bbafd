import type { ChatMessage } from "../types.rules";
import { newSince, overlayLayout, replySwipeOffset, shouldClaimReplySwipe } from "./gestures.rules";

const at = (timestamp: number, more?: Partial<ChatMessage>) => ({
  id: `m${timestamp}`,
  content: "",
  timestamp,
  ...more,
});

test("a reply swipe needs a clear move to the right, and resists beyond its trigger", () => {
  expect([shouldClaimReplySwipe(12, 0), shouldClaimReplySwipe(13, 8), shouldClaimReplySwipe(30, 20)]).toEqual([
    false,
    true,
    false,
  ]);
  expect([-9, 40, 66, 300].map(replySwipeOffset)).toEqual([0, 40, 60, 84]);
});

test.each([
  [300, 200, 248],
  [780, 200, 458],
  [300, 900, 32],
])("the overlay for a message at y %i with a menu height of %i starts at %i", (y, menuHeight, barTop) => {
  const sizes = { screenHeight: 800, topInset: 20, bottomInset: 10, barHeight: 44, previewHeight: 60 };
  expect(overlayLayout({ ...sizes, menuHeight, anchor: { y } }).barTop).toBe(barTop);
});

test("only later messages from others count as new", () => {
  const messages = ["a", "a", "me", "b"].map((senderUserId, n) => at(n, { senderUserId }));
  expect([newSince(messages, "m0", "me"), newSince(messages, "gone", "me")]).toEqual([2, 0]);
});
