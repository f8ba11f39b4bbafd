import { dateRangeLabel, dayLabel, fmtRange } from "./multiDay.rules";

beforeEach(() => jest.useFakeTimers({ now: new Date(2025, 5, 1, 12) }));
afterEach(() => jest.useRealTimers());

const [SAT, MON] = ["2025-06-07", "2025-06-09"] as const;

test.each([
  [[SAT, MON], "Jun 7–9"],
  [["2027-01-03", "2027-1-5"], "Jan 3–5, 2027"],
  [["2025-05-30", SAT], "May 30 – Jun 7"],
  [["2025-12-30", "2026-01-02"], "Dec 30, 2025 – Jan 2, 2026"],
  [[SAT, "TBD"], "Jun 7 – TBD"],
])("the dates %p of an event are shown as %p", (dates, label) => {
  expect(dateRangeLabel(dates.map((date) => ({ date })))).toBe(label);
});

test("an invalid day moves into the next month, and a time range repeats AM or PM only when necessary", () => {
  expect(dayLabel({ date: "2025-02-30" })).toBe("Sun Mar 2");
  expect([fmtRange("19:00", "21:30"), fmtRange("11:00", "13:00"), fmtRange("", "13:00")]).toEqual([
    "7:00–9:30 PM",
    "11:00 AM–1:00 PM",
    "",
  ]);
});
