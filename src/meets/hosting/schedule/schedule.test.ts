import {
  headlineOf,
  newDay,
  newStop,
  parseTime,
  readPrice,
  type ScheduleDay,
  type ScheduleStop,
} from "./schedule.rules";
import { toSchedulePayload } from "./schedulePayload.rules";
import { validateSchedule } from "./validateSchedule.rules";

const SETTINGS = { spectators: false, reminderMinutes: "30" };
const FREE = { ticketed: false, driverPrice: "", driverSpots: "", spectatorPrice: "", spectatorSpots: "" };

const stop = (more?: Partial<ScheduleStop>) =>
  newStop({ time: "09:00", title: "Coffee", placeCity: "Toronto", ...more });
const day = (more?: Partial<ScheduleDay>) => newDay({ date: "2030-06-01", stops: [stop()], ...more });
const withStop = (more: Partial<ScheduleStop>) => [day({ stops: [stop(more)] })];

test.each([
  ["700", "07:00"],
  ["123", "01:23"],
  ["7 P.M.", "19:00"],
  ["730 p.m.", "19:30"],
  ["12am", "00:00"],
  ["24:00", null],
  ["0am", null],
  ["7:5", null],
  ["07:30:00", null],
])("the typed time %s is read as %s", (typed, time) => expect(parseTime(typed)).toBe(time));

test.each([
  ["15,50", 15.5],
  ["$1,550", 1550],
  ["1.2.3", 0],
])("the typed price %s is read as %s", (typed, price) => expect(readPrice(typed)).toBe(price));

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

test("the request sorts stops by time and leaves out empty fields", () => {
  const stops = [
    stop({ time: "2pm", title: "Late", notify: false }),
    stop({ placeCity: "", lobby: true, placeLat: 0, placeLng: 0 }),
  ];
  const payload = toSchedulePayload([day({ stops })], SETTINGS, FREE);
  expect(payload).not.toHaveProperty("ticketTiers");
  expect(payload.days[0]).toStrictEqual({
    date: "2030-06-01",
    title: "The day",
    sessions: [
      { startTime: "09:00", title: "Coffee", audience: "all", lobby: false },
      { startTime: "14:00", title: "Late", audience: "all", lobby: false, place: { city: "Toronto" }, notify: false },
    ],
  });
});

test("a stop after midnight is sorted last, and an event that takes place tonight can still be published", () => {
  const tonight = [
    day({ stops: [stop({ time: "00:30", title: "Noodles" }), stop({ time: "22:00", title: "Gather" })] }),
  ];
  expect(toSchedulePayload(tonight, SETTINGS, FREE).days[0]?.sessions.map(({ title }) => title)).toEqual([
    "Gather",
    "Noodles",
  ]);
  expect(headlineOf(tonight)?.startTime).toBe("22:00");
  expect(validateSchedule(tonight, SETTINGS, FREE, new Date(2030, 5, 1, 20))).toBeNull();
});
