import { newDay, newStop, type ScheduleDay, type ScheduleStop } from "./schedule.rules";
import { validateSchedule } from "./validateSchedule.rules";

const SETTINGS = { spectators: false, reminderMinutes: "30" };
const FREE = { ticketed: false, driverPrice: "", driverSpots: "", spectatorPrice: "", spectatorSpots: "" };
const stop = (more?: Partial<ScheduleStop>) =>
  newStop({ time: "09:00", title: "Coffee", placeCity: "Toronto", ...more });
const day = (more?: Partial<ScheduleDay>) => newDay({ date: "2030-06-01", stops: [stop()], ...more });
const withStop = (more: Partial<ScheduleStop>) => [day({ stops: [stop(more)] })];

test.each([
  [[day()], null],
  [[day({ title: "One" }), day({ title: "Two" })], "Two days share the date 2030-06-01."],
  [[day({ date: "2030-02-30" })], "The day needs a date."],
  [[day({ title: "One", stops: [stop({ time: "" })] }), day({ date: "" })], "Day 1, stop 1 needs a time — pick one."],
  [withStop({ audience: "spectator" }), "The day, stop 1 is for spectator tickets, but spectator tickets are off."],
  [withStop({ placeCity: "", routeId: "r" }), "Add where the first stop is — that’s where your event starts."],
  [withStop({ time: "07:44" }), "That time has already passed today — pick a later time, or another day."],
  [withStop({ time: "07:45" }), null],
])("a schedule's first problem is reported (%#)", (days, problem) => {
  expect(validateSchedule(days, SETTINGS, FREE, new Date(2030, 5, 1, 8))).toBe(problem);
});
