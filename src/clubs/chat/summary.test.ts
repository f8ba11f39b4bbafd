import { applyLocalReads, normalizeClubChats } from "./summary.rules";

test("reading a group clears its unread count, but not when a newer message has come since", () => {
  const groups = ["g", "h"].map((id) => ({ id, unreadCount: 2, lastMessageAt: "2026-01-01T00:00:00.001Z" }));
  const summary = normalizeClubChats({ clubs: [{ club: { id: "c" }, groups, unreadTotal: 4 }] });
  expect(applyLocalReads(summary, { g: "2026-01-01T00:00:00.001Z" }).unreadTotal).toBe(2);
  expect(applyLocalReads(summary, { g: "2026-01-01T00:00:00.000Z" })).toBe(summary);
});
