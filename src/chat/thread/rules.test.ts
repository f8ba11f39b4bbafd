import type { ChatMessage } from "../types.rules";
import { newSince, overlayLayout, replySwipeOffset, shouldClaimReplySwipe } from "./gestures.rules";
import { mergePolled, withFields } from "./merge.rules";
import { chatReceipt, closeUpTo, readTimeLabel, receiptTappable } from "./receipts.rules";

const at = (timestamp: number, more?: Partial<ChatMessage>): ChatMessage => ({
  id: `m${timestamp}`,
  content: "",
  timestamp,
  ...more,
});
const people = (...ids: string[]) => ids.map((userId) => ({ userId, displayName: userId.toUpperCase() }));

test("a page keeps older, just sent and unsent messages, and removes those that the service has deleted", () => {
  const held = [at(1), at(5), at(6), at(9, { status: "failed" }), at(8)];
  const merged = mergePolled([at(5), at(7), at(7)], held, new Map([["m8", 0]]));
  expect(merged.map(({ id }) => id)).toEqual(["m1", "m5", "m7", "m8", "m9"]);
});

test("the response to a change keeps who has read the message", () => {
  const held = at(1, { readBy: ["me", "a"], readByCount: 5, editedAt: "then" });
  expect(withFields(held, { content: "new", readBy: ["me"], editedAt: undefined })).toEqual({
    ...held,
    content: "new",
  });
});

const SHOP = { name: "Brass Nut", viewerIsShop: false };
test.each([
  [{ status: "pending" }, 2, null, null, { text: "Sending…" }, false],
  [{ readBy: ["me"] }, 2, null, null, { text: "Delivered" }, false],
  [{ readBy: ["a"], readAt: "5" }, 2, null, null, { text: "Seen", at: 5 }, true],
  [{ readBy: ["a", "x", "a"] }, 3, null, null, { text: "Seen by 2", names: ["A", "someone"], more: 0 }, true],
  [{ readBy: ["a"] }, 3, SHOP, null, { text: "Seen by Brass Nut" }, false],
  [
    { readBy: ["a", "x", "b"], readByCount: 12 },
    3,
    null,
    40,
    { text: "Seen by 12", names: ["A", "B"], more: 10 },
    true,
  ],
])("the receipt of %j among %i", (fields, size, shop, audience, shown, tappable) => {
  const messages = [at(1, { senderUserId: "me", ...fields })];
  const receipt = chatReceipt(messages, "me", people("me", "a", "b").slice(0, size), shop, { audience });
  expect(receipt).toMatchObject(shown);
  expect(receiptTappable(receipt)).toBe(tappable);
  expect(chatReceipt([...messages, at(2, { senderUserId: "a" })], "me", null)).toBeNull();
});

test.each([
  ["2027-01-03T00:05", "12:05 AM"],
  ["2027-01-02T23:59", "Yesterday"],
  ["2026-12-28T12:00", "Mon"],
  ["2026-12-26T12:00", "Dec 26, 2026"],
])("the read time %s is labelled %s", (time, label) => {
  expect(readTimeLabel(Date.parse(time), Date.parse("2027-01-03T10:00"))).toBe(label);
});

test("a chat is deleted up to the newest message that was shown, unsent ones aside", () => {
  expect(closeUpTo({ lastMessageAt: "4" }, [at(6.5), at(9, { status: "pending" })])).toBe(6);
  expect(closeUpTo({})).toBe(0);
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
