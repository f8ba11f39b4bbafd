import { dateRail, datesLine, dayRangeLine, shortDay, todayYmd, ymd } from "./days.rules";

beforeEach(() => jest.useFakeTimers({ now: new Date(2025, 5, 1, 0, 5) }));
afterEach(() => jest.useRealTimers());

test.each([
  [" 2025-06-07T18:00:00Z", "2025-06-07", "Sat Jun 7"],
  ["2024-02-29", "2024-02-29", "Thu Feb 29, 2024"],
  ["2025-02-29", null, ""],
  ["2025-13-01", null, ""],
  ["2025-6-7", null, ""],
  [20250607, null, ""],
])("%p is read as the day %p and written as %p", (value, day, words) => {
  expect([ymd(value), shortDay(value)]).toEqual([day, words]);
});

test("just after midnight, today is the new day", () => {
  expect(todayYmd()).toBe("2025-06-01");
});

test.each([
  [["2025-06-07"], "1 day · Sat Jun 7"],
  [["2025-06-09", "2025-06-07", "2025-06-08", "2025-06-07"], "3 days · Sat Jun 7 to Mon Jun 9"],
  [["2025-06-07", "2025-06-08", "2025-06-14"], "3 days · Sat Jun 7 · Sun Jun 8 · Sat Jun 14"],
  [["2025-12-31", "2026-01-01"], "2 days · Wed Dec 31, 2025 to Thu Jan 1, 2026"],
  [["soon"], ""],
])("the days %p are written as %p", (dates, line) => {
  expect(dayRangeLine(dates)).toBe(line);
});

test("only the days shown decide whether a line has years", () => {
  const dates = [{ date: "2025-12-30" }, "2025-12-31", "2026-01-01"];
  expect(datesLine(dates, 2)).toBe("Tue Dec 30 · Wed Dec 31 +1 more");
  expect(datesLine(dates)).toBe("Tue Dec 30, 2025 · Wed Dec 31, 2025 · Thu Jan 1, 2026");
});

test("the date rail has each day once, across a month's end and a clock change", () => {
  const rail = dateRail(new Date(2025, 9, 31, 23, 30), 4);
  expect(rail.map(({ dow, num }) => `${dow} ${num}`)).toEqual(["Today 31", "Sat 1", "Sun 2", "Mon 3"]);
  expect(rail[2]).toMatchObject({ iso: "2025-11-02", weekday: "sunday", today: false });
});
