import {
  formatCalendarDate,
  formatCalendarDateTime,
  formatCalendarRange,
  toDate,
  yearSuffix,
  yearTag,
} from "./calendar.rules";

const now = new Date(2025, 5, 15);

test.each([
  ["2025-03-05", "Mar 5"],
  ["2024-03-05", "Mar 5, 2024"],
  [new Date(2025, 2, 5, 23), "Mar 5"],
  [new Date(2024, 11, 31, 23).getTime(), "Dec 31, 2024"],
  ["soon", ""],
  [null, ""],
  ["", ""],
])("the date %j is written as %j", (value, words) => {
  expect(formatCalendarDate(value, undefined, undefined, now)).toBe(words);
});

test("whether the year shows depends on the time zone of the display", () => {
  const options = { month: "short", day: "numeric", timeZone: "America/Vancouver" } as const;
  expect(formatCalendarDate("2025-01-01T05:00:00Z", options, "en-US", now)).toBe("Dec 31, 2024");
  expect(formatCalendarDate("2025-01-01", { ...options, timeZone: "UTC" }, "en-US", now)).toBe("Jan 1");
  expect(formatCalendarDate("2025-01-01", { ...options, timeZone: "Mars/Olympus" }, "en-US", now)).toBe("");
});

test("date ranges, dates with times, and year tags", () => {
  const range = (start: unknown, end: unknown) => formatCalendarRange(start, end, undefined, undefined, now);
  expect(range("2025-03-05", "2025-03-05")).toBe("Mar 5");
  expect(range("2025-03-05", "2025-03-07")).toBe("Mar 5 – Mar 7");
  expect(range("2024-12-30", "2025-01-02")).toBe("Dec 30, 2024 – Jan 2, 2025");
  expect(range(null, "2025-01-02")).toBe("Jan 2");
  expect(formatCalendarDateTime(new Date(2025, 2, 5, 18, 5), undefined, undefined, now)).toMatch(/^Mar 5, 6:05.PM$/);
  expect([yearSuffix(2024, now), yearSuffix(2025, now), yearSuffix(undefined, now)]).toEqual([", 2024", "", ""]);
  expect([yearTag("2023-02-01", now), yearTag(now, now), yearTag("soon", now)]).toEqual(["’23", "", ""]);
});

test("a string of digits is read as milliseconds", () => {
  expect(toDate("1700000000")?.getUTCFullYear()).toBe(1970);
});
