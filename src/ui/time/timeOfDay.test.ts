import { label12, nextQuarter, startHasPassed, time12, toHHmm } from "./timeOfDay.rules";

test.each([
  ["00:30", "12:30 AM", "12:30 AM"],
  ["12:00", "12:00 PM", "12:00 PM"],
  [" 7:05 ", "7:05 AM", "7:05 AM"],
  ["19:05:59", "7:05 PM", "7:05 PM"],
  ["19:05 sharp", "", "7:05 PM"],
  ["24:00", "", ""],
  ["7:5", "", ""],
])("%p is formatted as %p by `label12` and as %p by `time12`", (time, strict, lenient) => {
  expect([label12(time), time12(time)]).toEqual([strict, lenient]);
});

test.each([
  [0, 0, "00:15"],
  [10, 15, "10:30"],
  [11, 50, "12:00"],
  [23, 59, "23:45"],
])("after %p:%p the next quarter is %p", (hour, minute, next) => {
  expect(toHHmm(nextQuarter(new Date(2025, 5, 7, hour, minute)))).toBe(next);
});

test.each([
  ["2025-06-07", "11:45", false],
  ["2025-06-07", "11:44", true],
  ["2025-06-06", "23:59", true],
  ["2025-06-08", "00:00", false],
  ["2025-06-07", "9:30", false],
])("at noon on June 7, a start on %p at %p has passed: %p", (date, time, passed) => {
  expect(startHasPassed(date, time, new Date(2025, 5, 7, 12, 0, 40))).toBe(passed);
});
