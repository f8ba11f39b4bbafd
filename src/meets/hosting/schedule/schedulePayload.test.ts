import { newDay, newStop, type ScheduleDay, type ScheduleStop } from "./schedule.rules";
import { toSchedulePayload } from "./schedulePayload.rules";

const SETTINGS = { spectators: false, reminderMinutes: "30" };
const FREE = { ticketed: false, driverPrice: "", driverSpots: "", spectatorPrice: "", spectatorSpots: "" };
const stop = (more?: Partial<ScheduleStop>) =>
  newStop({ time: "09:00", title: "Coffee", placeCity: "Toronto", ...more });
const day = (more?: Partial<ScheduleDay>) => newDay({ date: "2030-06-01", stops: [stop()], ...more });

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
