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

test("a stop after midnight is sorted last, and an event that takes place tonight can still be published", () => {
  const stops = [
    ["22:30", "Drive"],
    ["00:30", "Noodles"],
    ["22:00", "Gather"],
  ] as const;
  const tonight = [day({ stops: stops.map(([time, title]) => stop({ time, title })) })];
  expect(toSchedulePayload(tonight, SETTINGS, FREE).days[0]?.sessions.map(({ title }) => title)).toEqual([
    "Gather",
    "Drive",
    "Noodles",
  ]);
  expect(headlineOf(tonight)?.startTime).toBe("22:00");
  expect(validateSchedule(tonight, SETTINGS, FREE, new Date(2030, 5, 1, 20))).toBeNull();
});

test.each([
  ["02:00", "06:00"],
  ["04:30", "13:00", "19:00"],
])("an event that begins at %s and goes on at %s is announced for its first stop", (...times) => {
  expect(headlineOf([day({ stops: times.map((time) => stop({ time })) })])?.startTime).toBe(times[0]);
});
