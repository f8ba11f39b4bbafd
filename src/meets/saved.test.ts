import { savedMeetLine, splitSaved } from "./saved.rules";

const now = new Date(2026, 11, 30).getTime();

test.each([
  [{ date: "2026-12-31T19:00", city: " Oslo " }, "Thu, Dec 31 · Oslo"],
  [{ recurrenceType: "weekly", date: "2027-01-02", city: "Oslo" }, "Weekly · Sat, Jan 2, 2027 · Oslo"],
  [{ recurrenceType: "monthly", date: "soon" }, ""],
])("the saved meet %p is described as %p", (meet, line) => {
  expect(savedMeetLine(meet, now)).toBe(line);
});

test("a saved meet counts as past only when the service says so", () => {
  const meets = [{ id: "1" }, { id: "2", isPast: true }, { id: "3", isPast: "no" }];
  expect(splitSaved(meets)).toEqual({ upcoming: [meets[0], meets[2]], past: [meets[1]] });
});
