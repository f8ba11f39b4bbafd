import { record, records, text, texts } from "@/lib/read";
import {
  datesLine,
  MONTH_WORDS,
  shortDay,
  sortedDays,
  todayYmd,
  WEEKDAY_WORDS,
  WEEKDAYS,
  ymd,
} from "@/ui/time/days.rules";
import { meetToday } from "@/ui/time/meetTime.rules";
import { hhmm } from "@/ui/time/timeOfDay.rules";
import { isRecurringMeet, type MaybeMeet, type MeetFields } from "../meet.rules";

// Meets that repeat, either on weekdays (perhaps only in a season) or on listed dates.

const weekdayPosition = (name: string) => (WEEKDAYS as readonly string[]).indexOf(name.toLowerCase());

/** Formats weekdays as "Mon, Sat", starting with Sunday. Unknown names come first and stay unchanged. */
export const fmtWeeklyDays = (days: unknown) =>
  texts(days)
    .sort((a, b) => weekdayPosition(a) - weekdayPosition(b))
    .map((name) => WEEKDAY_WORDS[weekdayPosition(name)] ?? name)
    .join(", ");

/** Formats the start or end of a season: "06-07" becomes "Jun 7". */
export function fmtSeasonDate(bound: unknown) {
  const [month, day] = text(bound).split("-").map(Number);
  return month && day ? `${MONTH_WORDS[month - 1] ?? month} ${day}` : text(bound);
}

export type MeetDateEntry = { date: string; startTime?: string; endTime?: string };

const byDate = (a: { date: string }, b: { date: string }) => Number(a.date > b.date) - Number(a.date < b.date);

function withTimes(date: string, times: { startTime?: unknown; endTime?: unknown }): MeetDateEntry {
  const startTime = hhmm(times.startTime);
  const endTime = hhmm(times.endTime);
  return { date, ...(startTime && { startTime }), ...(endTime && { endTime }) };
}

/** The dates of a meet with several dates, ascending. For duplicate dates, the first entry is used. */
export function meetDateEntries(meet: MaybeMeet) {
  const entries = new Map<string, MeetDateEntry>();
  for (const item of meet?.recurrenceType === "dates" && Array.isArray(meet.dates) ? meet.dates : []) {
    const date = ymd(text(item) || record(item).date);
    if (date && !entries.has(date)) entries.set(date, withTimes(date, record(item)));
  }
  return [...entries.values()].sort(byDate);
}

/** The date and times to show. With several dates, these are the next one's, whose times can differ from the meet's. */
export function nextTimes(meet: MeetFields) {
  const usual = { date: text(meet.date), startTime: text(meet.startTime), endTime: text(meet.endTime) };
  const next = meet.recurrenceType === "dates" ? record(meet.nextNight) : {};
  const date = text(next.date) || usual.date;
  const own = meetDateEntries(meet).find((entry) => entry.date === ymd(date));
  const ownStart = text(next.startTime) || own?.startTime;
  // When a date has its own start time, the meet's usual end time doesn't apply to it.
  const endTime = own?.endTime ?? (own?.startTime ? "" : usual.endTime);
  return { date, startTime: ownStart || usual.startTime, endTime };
}

export const upcomingMeetDates = (meet: MaybeMeet, today = meetToday(meet)) =>
  meetDateEntries(meet).filter(({ date }) => date >= today);

/** The upcoming dates, or all of them when none is left. */
export function specificDatesLine(meet: MaybeMeet, today = meetToday(meet), max = 4) {
  const upcoming = upcomingMeetDates(meet, today);
  return datesLine(upcoming.length > 0 ? upcoming : meetDateEntries(meet), max);
}

export const multiDayDates = (meet: MaybeMeet) =>
  isRecurringMeet(meet) ? [] : sortedDays(records(meet?.days).map(({ date }) => date));

// The list of dates in the host's forms.

export const MIN_DATES = 2;
export const MAX_DATES = 30;

/** Empty times mean that the meet's own times apply. */
export type DraftDate = { date: string; startTime: string; endTime: string };

export function addDraftDate(draft: readonly DraftDate[], value: unknown): DraftDate[] {
  const date = ymd(value);
  if (!date || draft.some((row) => row.date === date)) return [...draft];
  return [...draft, { date, startTime: "", endTime: "" }].sort(byDate);
}

export const removeDraftDate = (draft: readonly DraftDate[], date: string) => draft.filter((row) => row.date !== date);

export const draftFromMeet = (meet: MaybeMeet): DraftDate[] =>
  meetDateEntries(meet).map(({ date, startTime = "", endTime = "" }) => ({ date, startTime, endTime }));

/** The first problem, or "". Duplicate dates aren't merged, because the edit form passes every past date as today. */
export function draftDatesProblem(draft: readonly DraftDate[], today = todayYmd()) {
  const dates = draft.map(({ date }) => ymd(date)).filter((date) => date !== null);
  if (dates.length < MIN_DATES) return "Pick at least two dates — one date is a one-time meet.";
  if (dates.length > MAX_DATES) return `A meet can have at most ${MAX_DATES} dates.`;
  const past = dates.find((date) => date < today);
  if (past) return `${shortDay(past)} has already passed. Remove it or pick another day.`;
  for (const { date, startTime, endTime } of draft) {
    if (startTime && !hhmm(startTime)) return `The start time for ${shortDay(date)} is not a time.`;
    if (endTime && !hhmm(endTime)) return `The end time for ${shortDay(date)} is not a time.`;
  }
  return "";
}

export const datesPayload = (draft: readonly DraftDate[]) =>
  draft
    .filter(({ date }) => ymd(date))
    .sort(byDate)
    .map((row) => withTimes(row.date, row));
