import { prettyDate, relativeToToday } from "./jobs.rules";

const now = new Date(2026, 5, 1, 23, 30).getTime();

test.each([
  ["2026-05-27", "5 days ago"],
  ["2026-05-31", "yesterday"],
  ["2026-06-01", "today"],
  ["2026-06-14", "in 13 days"],
  ["2026-06-19", "in 3 weeks"],
  ["2026-13-01", ""],
  ["2026-06-02T10:00:00Z", ""],
])("the day %s is described as %j", (day, words) => expect(relativeToToday(day, now)).toBe(words));

test("a date without a time is the same day in every time zone, and shows its year only when it isn't the current one", () => {
  expect(["2026-06-01", "2025-06-01", "soon"].map((day) => prettyDate(day, now))).toEqual([
    "Mon, June 1",
    "Sun, June 1, 2025",
    "",
  ]);
});
