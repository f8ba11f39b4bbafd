import { draftDatesProblem, fmtSeasonDate, fmtWeeklyDays, meetDateEntries } from "./recurrence.rules";

beforeEach(() => jest.useFakeTimers({ now: new Date(2025, 5, 1, 12) }));
afterEach(() => jest.useRealTimers());

const [SAT, SUN] = ["2025-06-07", "2025-06-08"] as const;

test("weekdays are sorted from Sunday, and season dates are shown without leading zeros", () => {
  expect(fmtWeeklyDays(["saturday", "Monday", "payday"])).toBe("payday, Mon, Sat");
  expect(["09-01", "13-02", "soon"].map(fmtSeasonDate)).toEqual(["Sep 1", "13 2", "soon"]);
});

test("a meet's dates are sorted, and the first of two entries for a date is used", () => {
  const dates = [{ date: SUN, startTime: "7:30" }, SAT, SUN, "2025-02-30", null];
  expect(meetDateEntries({ recurrenceType: "dates", dates })).toEqual([
    { date: SAT },
    { date: SUN, startTime: "07:30" },
  ]);
});

test.each([
  [["2025-05-01"], "", /at least two dates/],
  [Array(31).fill(SAT), "", /at most 30 dates/],
  [[SAT, "2025-05-31"], "", /^Sat May 31 has already passed/],
  [[SAT, SUN], "7pm", /^The start time for Sat Jun 7 is not a time/],
  [["2025-06-01", "2025-06-01"], "19:00", /^$/],
])("the draft dates %p with the start time %p have the problem %p", (dates, startTime, problem) => {
  expect(draftDatesProblem(dates.map((date) => ({ date, startTime, endTime: "" })))).toMatch(problem);
});
