import {
  atWidth,
  feedCounts,
  feedTimeLabel,
  fmt12,
  fmtMeetDate,
  previewOf,
  resolveAvatar,
  timeAgo,
} from "./labels.rules";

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
  ["2025-06-02T12:00:00Z", "Jun 2"],
  ["2024-06-02T12:00:00Z", "Jun 2, 2024"],
  [before(-60), ""],
  ["yesterday", ""],
  [undefined, ""],
])("%p was %p", (time, label) => {
  expect(timeAgo(time)).toBe(label);
});

test("an update that was added with an earlier date says so", () => {
  const update = { createdAt: before(7200), displayDate: "2024-03-07", backdatedAnnounce: true };
  expect(feedTimeLabel(update)).toBe("2h · added an update dated Mar 2024");
  expect(feedTimeLabel({ ...update, backdatedAnnounce: false })).toBe("Mar 7, 2024");
  expect(feedTimeLabel({ ...update, displayDate: "soon" })).toBe("2h");
});

test.each([
  ["18:05", "6:05 PM"],
  ["12:00", "12:00 PM"],
  ["0:30", "12:30 AM"],
  ["9", "9:00 AM"],
  ["late", "late"],
  ["", ""],
])("a 12-hour clock shows %p as %p", (time, shown) => {
  expect(fmt12(time)).toBe(shown);
});

test("a meet's date line", () => {
  const timezone = Intl.DateTimeFormat().resolvedOptions().timeZone;
  expect(fmtMeetDate({ date: "2025-07-04", startTime: "19:30", timezone })).toBe("Fri, Jul 4 · 7:30 PM");
  expect(fmtMeetDate({ recurrenceType: "weekly" })).toBe("Weekly");
  expect(fmtMeetDate({})).toBe("Date TBA");
});

test("an avatar is small, and never a data address", () => {
  expect(resolveAvatar("  ")).toBeNull();
  expect(resolveAvatar("DATA:image/png;base64,AA")).toMatch(/url=%2Fdefault%2FprofilePicture.*&w=128&/);
  const address = resolveAvatar("/faces/a.png");
  expect(previewOf(address)).toMatch(/&w=16&q=25$/);
  expect(atWidth(address, 640)).toMatch(/&w=640&q=80$/);
  expect([previewOf("https://a.example/b.png"), atWidth("https://a.example/b.png", 9)]).toEqual([
    null,
    "https://a.example/b.png",
  ]);
});

test("counts are read from wherever the item has them", () => {
  expect(feedCounts({ stats: { likes: "7" }, likeCount: 2, commentCount: 3 })).toEqual({ likes: 7, comments: 3 });
  expect(feedCounts({ likeCount: "many" })).toEqual({ likes: 0, comments: 0 });
});
