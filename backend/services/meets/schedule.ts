import { addDays, weekdayOf } from "@/ui/time/days.rules";
import { wallClockNow } from "@/ui/time/meetTime.rules";
import type { Meet, MeetDay } from "../../world/world";

// When a meet takes place. All of it is compared on the wall clock of the meet's place.

/** One date of a meet. */
export type Slot = { date: string; startTime: string; endTime?: string; title?: string };

const HOUR = 3_600_000;
const ASSUMED_HOURS = 4;
/** How far ahead the nights of a weekly meet are offered. */
const WEEKS_AHEAD = 4;

const clockOf = (meet: Meet) => wallClockNow(meet.place.timezone);
const wall = (date: string, time: string) => Date.parse(`${date}T${time}Z`);
const startOf = ({ date, startTime }: Slot) => wall(date, startTime);

function endOf(slot: Slot) {
  if (!slot.endTime) return startOf(slot) + ASSUMED_HOURS * HOUR;
  const end = wall(slot.date, slot.endTime);
  return end > startOf(slot) ? end : end + 24 * HOUR;
}

export const todayAt = (meet: Meet) => new Date(clockOf(meet)).toISOString().slice(0, 10);

export function isInSeason({ season }: Meet, date: string) {
  if (!season) return true;
  const [hasBegun, lastsOn] = [date.slice(5) >= season.start, date.slice(5) <= season.end];
  return season.start <= season.end ? hasBegun && lastsOn : hasBegun || lastsOn;
}

/** From its first session until the one that ends last. */
function slotOfDay({ date, title, sessions }: MeetDay): Slot {
  const slots = sessions.map(({ startTime, endTime }) => ({ date, startTime, endTime }));
  if (slots.length === 0) return { date, title, startTime: "00:00", endTime: "23:59" };
  const time = (clock: number) => new Date(clock).toISOString().slice(11, 16);
  return {
    date,
    title,
    startTime: time(Math.min(...slots.map(startOf))),
    endTime: time(Math.max(...slots.map(endOf))),
  };
}

/** In order. A weekly meet has no last one: its slots run from yesterday to some weeks ahead. */
export function slotsOf(meet: Meet): Slot[] {
  const { date, startTime, endTime, weeklyDays, dates, days } = meet;
  if (weeklyDays?.length) {
    const yesterday = addDays(todayAt(meet), -1);
    return Array.from({ length: WEEKS_AHEAD * 7 + 1 }, (_, ahead) => addDays(yesterday, ahead))
      .filter((day) => weeklyDays.includes(weekdayOf(day)))
      .map((day) => ({ date: day, startTime, endTime }));
  }
  // A date with a start of its own doesn't end when the others do.
  if (dates?.length)
    return dates.map((own) => (own.startTime ? { startTime, ...own } : { startTime, endTime, ...own }));
  return days?.length ? days.map(slotOfDay) : [{ date, startTime, endTime }];
}

/** Those that aren't over, the running one included. */
export function upcomingSlots(meet: Meet) {
  const now = clockOf(meet);
  return slotsOf(meet).filter((slot) => endOf(slot) > now);
}

export const hasEnded = (meet: Meet) => upcomingSlots(meet).length === 0;

/** The running or next slot; the last one once the meet is over. */
export const nextSlot = (meet: Meet): Slot =>
  upcomingSlots(meet)[0] ?? slotsOf(meet).at(-1) ?? { date: meet.date, startTime: meet.startTime };

export const isPaused = (meet: Meet) => meet.status === "paused" || !isInSeason(meet, todayAt(meet));

/** The slot that is on right now. */
export function runningSlot(meet: Meet) {
  const [slot] = upcomingSlots(meet);
  return slot && startOf(slot) <= clockOf(meet) && meet.status !== "cancelled" && !isPaused(meet) ? slot : undefined;
}

/** Whether a date of it has begun. A weekly meet's first is its `date`. */
export const hasStarted = (meet: Meet) =>
  wall(meet.date, meet.startTime) <= clockOf(meet) || slotsOf(meet).some((slot) => startOf(slot) <= clockOf(meet));

/** Whether members go to single nights of it. Attendance is then kept for each. */
export const hasNights = ({ weeklyDays, dates, days }: Meet) =>
  !!weeklyDays?.length || !!dates?.length || (days?.length ?? 0) > 1;

export function recurrenceOf({ weeklyDays, dates }: Meet) {
  if (weeklyDays?.length) return "weekly";
  return dates?.length ? "dates" : "single";
}

/** Why nobody can join or be invited now, if so. */
export function closedReason(meet: Meet) {
  if (meet.status === "cancelled") return "cancelled";
  if (isPaused(meet)) return "paused";
  return hasEnded(meet) ? "ended" : undefined;
}
