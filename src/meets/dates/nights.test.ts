import { hasDayChoice, myNights, nightsOf, nightsOutcome, nightsResultOf } from "./nights.rules";

beforeEach(() => jest.useFakeTimers({ now: new Date(2025, 5, 1, 12) }));
afterEach(() => jest.useRealTimers());

const [SAT, SUN, MON] = ["2025-06-07", "2025-06-08", "2025-06-09"] as const;

test.each([
  [{ recurrenceType: "weekly", dayChoice: false }, false],
  [{ recurrenceType: "dates" }, true],
  [{ days: [{ date: SAT }, { date: SAT }] }, false],
  [{ days: [{ date: SAT }, { date: SUN }] }, true],
])("%j lets members choose days: %p", (meet, expected) => {
  expect(hasDayChoice(meet)).toBe(expected);
});

test("incomplete nights get defaults, and the member's list of dates takes precedence over their single date, even when empty", () => {
  const nights = [{ date: SAT, going: -3, title: " ", spotsLeft: 0, isFull: "true" }, { date: "x" }];
  expect(nightsOf({ nights })).toEqual([{ date: SAT, startTime: "", endTime: "", going: 0, spotsLeft: 0 }]);
  expect(myNights({ isAttending: true, userAttendanceDate: SAT })).toEqual([SAT]);
  expect(myNights({ isAttending: true, userAttendanceDate: SAT, userAttendanceDates: [] })).toEqual([]);
});

test.each([
  [{ added: [SUN, SAT, MON] }, "You're going Sat Jun 7 + 2 more"],
  [{ added: [SAT], full: [SUN], removed: [MON] }, "You're going Sat Jun 7 · Sun Jun 8 is full"],
  [{ waitlisted: [SAT], full: [SUN, MON] }, "On the waitlist for Sat Jun 7 · Sun Jun 8 + Mon Jun 9 are full"],
  [{ removed: [SUN, "2025-6-7", 4] }, "Not going Sun Jun 8"],
  [{ removed: [SUN], isAttending: false }, "You're no longer going"],
  [null, "Saved"],
])("the message for the response %j is %p", (answer, line) => {
  expect(nightsOutcome(nightsResultOf(answer, true))).toBe(line);
});
