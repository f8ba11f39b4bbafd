import { twoDigits } from "@/lib/text";
import type { DraftDate } from "@/meets/dates/recurrence.rules";
import { addDays, weekdayIndex } from "@/ui/time/days.rules";
import { time12 } from "@/ui/time/timeOfDay.rules";

export const MONTHS_AHEAD = 12;

const MONTHS = "January February March April May June July August September October November December".split(" ");

/** The number of months since the year 0, for counting and comparing months. */
export const monthIndex = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7)) - 1;

export const monthTitle = (month: number) => `${MONTHS[month % 12]} ${Math.floor(month / 12)}`;

/** How many months from now the earliest selected future date is. */
export function firstOffset(dates: readonly DraftDate[], today: string) {
  const next = dates.find(({ date }) => date >= today)?.date ?? today;
  return Math.min(MONTHS_AHEAD, monthIndex(next) - monthIndex(today));
}

/** The weeks of a month, starting on Sunday. They include days of the previous and next month. */
export function weeksOf(month: number) {
  const first = `${Math.floor(month / 12)}-${twoDigits((month % 12) + 1)}-01`;
  const weeks = Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, day) => addDays(first, week * 7 + day - weekdayIndex(first))),
  );
  return weeks.filter((week) => week.some((day) => monthIndex(day) === month));
}

export function countLine(count: number) {
  if (count === 0) return "Tap the days it runs — two or more. They don’t have to be in a row.";
  return count === 1
    ? "1 date picked — pick at least one more (one date is a one-time meet)."
    : `${count} dates picked.`;
}

/** When a date has its own start time, the meet's usual end time doesn't apply to it. */
export function timeLine(own: DraftDate, meetStart: string, meetEnd: string) {
  const start = time12(own.startTime || meetStart);
  const end = time12(own.startTime ? own.endTime : own.endTime || meetEnd);
  if (!start) return "Time: the meet’s start time";
  return `${start}${end && ` – ${end}`}${own.startTime || own.endTime ? " · its own time" : ""}`;
}
