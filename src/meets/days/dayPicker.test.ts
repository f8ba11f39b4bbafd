import { confirmLabel, dayRows, firstTicks, nothingToPick, type PickMode, plannedChange } from "./dayPicker.rules";

beforeEach(() => jest.useFakeTimers({ now: new Date(2025, 5, 1, 12) }));
afterEach(() => jest.useRealTimers());

const [FRI, SAT, SUN] = ["2025-06-06", "2025-06-07", "2025-06-08"] as const;

const meetOf = (mine: string[]) => ({
  id: "meet",
  recurrenceType: "dates",
  startTime: "19:00",
  dates: [FRI, SAT, SUN],
  nights: [{ date: FRI, isFull: true }, { date: SAT }, { date: SUN }],
  userAttendanceDates: mine,
});

test.each<[PickMode, string[], string[]]>([
  ["going", [], []],
  ["going", [FRI, SAT], [SUN]],
  ["change", [SAT, SUN], [SAT, SUN]],
  ["leave", [SAT], [SAT]],
  ["leave", [SAT, SUN], []],
])("in mode %s, a member with the days %p starts with %p ticked", (mode, mine, ticked) => {
  expect(firstTicks(meetOf(mine), mode)).toEqual(ticked);
});

test.each<[PickMode, string[], string[], string, object]>([
  ["going", [], [], "Pick a day", { add: [], remove: [] }],
  ["going", [SAT], [SUN], "Going Sun Jun 8", { add: [SUN], remove: [], waitlist: false }],
  ["going", [], [FRI, SAT], "Going 2 days", { waitlist: true }],
  ["change", [FRI], [FRI], "No changes", { waitlist: false }],
  ["change", [SUN], [FRI], "Save my days", { add: [FRI], remove: [SUN], waitlist: true }],
  ["change", [SAT], [], "Not going to any", { add: [], remove: [SAT] }],
  ["leave", [FRI], [FRI], "Not going Fri Jun 6", { remove: [FRI], waitlist: false }],
  ["leave", [FRI, SAT, SUN], [FRI, SAT], "Not going 2 days", { add: [] }],
  ["leave", [SAT, SUN], [SAT, SUN], "Not going to any", { remove: [SAT, SUN] }],
  ["leave", [SUN], [SAT], "Pick a day", { remove: [] }],
])("in mode %s, a member with the days %p who ticks %p sees the button %p", (mode, mine, ticked, label, change) => {
  expect(confirmLabel(meetOf(mine), mode, ticked)).toBe(label);
  expect(plannedChange(meetOf(mine), mode, ticked)).toMatchObject(change);
});

test("the tags of the rows depend on the mode, and a day that is no longer a meet date shows the meet's time", () => {
  const meet = meetOf([SAT, "2025-06-20"]);
  expect(dayRows(meet, "going", [])).toMatchObject([
    { tag: "Waitlist" },
    { tag: "You're going", locked: true, checked: true },
    { tag: null },
  ]);
  expect(dayRows(meet, "change", [SAT]).slice(1)).toMatchObject([
    { tag: "Going" },
    {},
    { tag: "Taking off", detail: "7:00 PM" },
  ]);
});

test("there is nothing to choose for a meet that has ended, or when leaving without any days", () => {
  expect(nothingToPick(meetOf([]), "going")).toBeNull();
  expect(nothingToPick(meetOf([]), "leave")?.title).toBe("No days to take off");
  expect(nothingToPick({ ...meetOf([SAT]), status: "ended" }, "leave")?.title).toBe("This meet has ended");
});
