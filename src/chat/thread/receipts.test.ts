import type { ChatMessage } from "../types.rules";
import { chatReceipt, closeUpTo, readTimeLabel, receiptTappable } from "./receipts.rules";

const at = (timestamp: number, more?: Partial<ChatMessage>) => ({
  id: `m${timestamp}`,
  content: "",
  timestamp,
  ...more,
});
const people = (...ids: string[]) => ids.map((userId) => ({ userId, displayName: userId.toUpperCase() }));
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
