import {
  clearSpotPatch,
  meetOptionsFromList,
  meetOptionsFromSearch,
  spotToStopPatch,
  startStopKey,
} from "./options.rules";
import { newDay, newStop, type ScheduleDay, type ScheduleStop } from "./schedule.rules";

const stop = (more?: Partial<ScheduleStop>) =>
  newStop({ time: "09:00", title: "Coffee", placeCity: "Toronto", ...more });
const day = (more?: Partial<ScheduleDay>) => newDay({ date: "2030-06-01", stops: [stop()], ...more });

test("an event starts at the earliest timed stop of its earliest day", () => {
  const first = stop({ time: "10:00" });
  expect(startStopKey([day({ date: "2030-06-02" }), day({ stops: [stop({ time: "" }), first] })])).toBe(first.key);
});

test("unlinking a photo spot keeps the place's name when it was changed", () => {
  const linked = stop(spotToStopPatch({ id: "s", name: "Pier", city: "Hamilton" }));
  expect(clearSpotPatch(linked)).toMatchObject({ spotId: "", placeName: "", placeCity: "" });
  expect(clearSpotPatch({ ...linked, placeName: "Pier 4" })).not.toHaveProperty("placeName");
});

test("past meets aren't offered, and ones without a date only from the host's own lists", () => {
  const meets = [
    { id: "past", title: "Past", date: "2030-05-31" },
    { id: "weekly", title: "Weekly", date: "2030-05-31", recurrenceType: "weekly", weekly: true },
    { id: "undated", title: "Undated" },
  ];
  expect(meetOptionsFromList(meets, "2030-06-01").map(({ id }) => id)).toEqual(["weekly", "undated"]);
  expect(meetOptionsFromSearch(meets, "2030-06-01").map(({ id }) => id)).toEqual(["weekly"]);
});
