import { hasClubEventDayCome, isClubEventToday, recentClubEvents } from "./review.rules";

test("club events are dated in UTC, and stay recent for 14 days", () => {
  const now = Date.parse("2026-06-15T20:00:00-04:00");
  const events = ["06-01", "06-02", "06-16"].map((day) => ({ date: `2026-${day}` }));
  expect(recentClubEvents([...events, { date: "2026-06-10", status: "cancelled" }], now)).toEqual([
    events[2],
    events[1],
  ]);
  expect(events.map((event) => isClubEventToday(event, now))).toEqual([false, false, true]);
  expect([...events, { date: "2026-06-17" }].map((event) => hasClubEventDayCome(event, now))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});
