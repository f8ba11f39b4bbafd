import { feedTimeLabel, fmt12, fmtMeetDate, timeAgo } from "./timeLabels.rules";

const NOW = Date.parse("2025-06-15T12:00:00Z");
const before = (seconds: number) => new Date(NOW - seconds * 1000).toISOString();

beforeEach(() => {
  jest.useFakeTimers({ now: NOW });
});

test.each([
  [before(59), "now"],
  [before(60), "1m"],
  [before(24 * 3600 - 60), "23h"],
  [before(7 * 24 * 3600 - 3600), "6d"],
  ["2025-06-02T12:00:00", "Jun 2"],
  ["2024-06-02T12:00:00", "Jun 2, 2024"],
  [before(-60), ""],
  ["yesterday", ""],
  [undefined, ""],
])("%p is written as %p", (time, label) => {
  expect(timeAgo(time)).toBe(label);
});

test("a journal update that was added with an earlier date says so", () => {
  const update = { createdAt: before(7200), displayDate: "2024-03-07", backdatedAnnounce: true };
  expect(feedTimeLabel(update)).toBe("2h · added an update dated Mar 2024");
  expect(feedTimeLabel({ ...update, backdatedAnnounce: false })).toBe("Mar 7, 2024");
  expect(feedTimeLabel({ ...update, displayDate: "soon" })).toBe("2h");
});

test.each([
  ["18:05", "6:05 PM"],
  ["12:00", "12:00 PM"],
  ["0:30", "12:30 AM"],
  ["24:00", "12:00 AM"],
  ["9", "9:00 AM"],
  ["late", "late"],
  ["", ""],
])("a 12-hour clock shows %p as %p", (time, shown) => {
  expect(fmt12(time)).toBe(shown);
});

test("a meet's date line has its day and start time, or says that it is weekly or not decided", () => {
  const timezone = Intl.DateTimeFormat().resolvedOptions().timeZone;
  expect(fmtMeetDate({ date: "2025-07-04", startTime: "19:30", timezone })).toBe("Fri, Jul 4 · 7:30 PM");
  expect(fmtMeetDate({ recurrenceType: "weekly" })).toBe("Weekly");
  expect(fmtMeetDate({})).toBe("Date TBA");
});
