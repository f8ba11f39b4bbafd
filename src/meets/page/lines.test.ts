import { meetInstant } from "@/ui/time/meetTime.rules";
import { countdown, meetWhenLine } from "../cards/meetCards.rules";
import { keepPastOf } from "../hosting/edit/edit.rules";
import { heroDateLabel, hoursLine, whenLine } from "./lines.rules";

test("a date with its own times is shown with them in every line", () => {
  const dates = [{ date: "2031-01-12", startTime: "18:00" }, { date: "2031-01-19" }];
  const nextNight = { date: "2031-01-12", startTime: "18:00" };
  const meet = { recurrenceType: "dates", date: "2031-01-12", startTime: "19:00", endTime: "21:30", dates, nextNight };
  expect([heroDateLabel(meet), meetWhenLine(meet)]).toEqual([
    expect.stringContaining("6:00 PM"),
    expect.stringContaining("6:00 PM"),
  ]);
  expect(hoursLine(meet)).toBe("6:00 PM");
  expect(hoursLine({ ...meet, nextNight: { date: "2031-01-19" } })).toBe("7:00 PM – 9:30 PM");
  expect(countdown(meet, meetInstant(meet, "2031-01-12", "17:30") ?? 0)).toBe("starting soon");
});

test("today's date in the meet's time zone is still listed when it is already tomorrow elsewhere", () => {
  const dates = ["2031-01-11", "2031-01-12", "2031-01-19"];
  const meet = { id: "m", recurrenceType: "dates", dates, timezone: "Pacific/Honolulu" };
  jest.useFakeTimers({ now: new Date("2031-01-13T05:00:00Z") });
  expect(whenLine(meet, 4)).toBe("Sun Jan 12 · Sun Jan 19");
  expect(keepPastOf(meet)).toEqual(["2031-01-11"]);
  jest.useRealTimers();
});
