import { list, record, text } from "@/lib/read";
import { deviceTimezone } from "../places/regions.rules";
import { addDays, ymd } from "./days.rules";
import { nightOffset } from "./timeOfDay.rules";

// A meet's dates and times are what the clocks on site read. A "wall clock" is such a date and time as the number of
// milliseconds it would be in UTC: easy to add to and to compare, whatever the zone does.

type Instant = number | Date;
type Slot = { date: string; start: string; end: string };

/** What the rules read of a meet; all of it comes from outside. */
export type MeetTimes =
  | {
      location?: unknown;
      timezone?: unknown;
      date?: unknown;
      endDate?: unknown;
      startTime?: unknown;
      endTime?: unknown;
      status?: unknown;
      recurrenceType?: unknown;
      weeklyDays?: unknown;
      dates?: unknown;
      days?: unknown;
    }
  | null
  | undefined;

export const DEFAULT_MEET_TIMEZONE = "America/Toronto";
const ASSUMED_DURATION_HOURS = 4;
const DAY = 24 * 60 * 60_000;

/** A formatter takes long to build: one a zone, null for a zone that the device doesn't know. */
function formatters(locale: string, options: Intl.DateTimeFormatOptions) {
  const built = new Map<string, Intl.DateTimeFormat | null>();
  return (timeZone: string) => {
    let formatter = built.get(timeZone);
    if (formatter === undefined) {
      try {
        formatter = new Intl.DateTimeFormat(locale, { ...options, timeZone });
      } catch {
        formatter = null;
      }
      built.set(timeZone, formatter);
    }
    return formatter;
  };
}

const clockOf = formatters("en-CA", {
  year: "numeric",
  month: "2-digit",
  day: "2-digit",
  hour: "2-digit",
  minute: "2-digit",
  second: "2-digit",
  hourCycle: "h23",
});
// "en-US" knows no letters for Newfoundland.
const namesOf = formatters("en-CA", { timeZoneName: "short" });

/** The first formatter also loads the zones. Built by a card that scrolls in, it would hold up the list. */
export const prepareClocks = () => void clockOf(DEFAULT_MEET_TIMEZONE);

function wallClock(year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0) {
  const date = new Date(0);
  date.setUTCFullYear(year, month - 1, day); // `Date.UTC` would take the year 25 for 1925
  return date.setUTCHours(hour, minute, second);
}

export function wallClockNow(zone: string, now: Instant = Date.now()) {
  const date = new Date(now);
  try {
    const parts = clockOf(zone)?.formatToParts(date) ?? [];
    const read = (type: string) => Number(parts.find((part) => part.type === type)?.value);
    const hour = read("hour") % 24; // some devices call midnight 24
    const clock = wallClock(read("year"), read("month"), read("day"), hour, read("minute"), read("second"));
    if (Number.isFinite(clock)) return clock;
  } catch {} // then the device's own clock has to do
  const month = date.getMonth() + 1;
  return wallClock(date.getFullYear(), month, date.getDate(), date.getHours(), date.getMinutes(), date.getSeconds());
}

const readDate = (value: unknown) =>
  text(value)
    .trim()
    .match(/^\d{4}-\d\d-\d\d/)?.[0];

function readTime(value: unknown) {
  const [, hour, minute] =
    text(value)
      .trim()
      .match(/^(\d|[01]\d|2[0-3]):([0-5]\d)(?::\d\d)?$/) ?? [];
  return hour && `${hour.padStart(2, "0")}:${minute}`;
}

function readWallClock(date: unknown, time: unknown) {
  const [day, clock] = [readDate(date), readTime(time)];
  if (!day || !clock) return null;
  const [year, month = 0, dayOfMonth = 0, hour, minute] = `${day}:${clock}`.split(/[-:]/).map(Number);
  const real = month >= 1 && month <= 12 && dayOfMonth >= 1 && dayOfMonth <= 31;
  return real ? wallClock(year, month, dayOfMonth, hour, minute) : null;
}

/** When the clocks of a zone read that. Of an hour that comes twice it is the first, a skipped one counts on. */
export function zonedInstant(zone: string, date: unknown, time: unknown, dayOffset = 0) {
  const read = readWallClock(date, time);
  if (read === null) return null;
  const target = read + dayOffset * DAY;
  // No zone changes its clocks twice within two days.
  const offsets = [target - DAY, target + DAY].map((instant) => wallClockNow(zone, instant) - instant);
  if (!offsets.every(Number.isFinite)) return null;
  const candidates = offsets.map((offset) => target - offset);
  const exact = candidates.filter((instant) => wallClockNow(zone, instant) === target);
  return exact.length > 0 ? Math.min(...exact) : Math.max(...candidates);
}

const zonesOf = (meet: MeetTimes) => [record(meet?.location).timezone, meet?.timezone].map((zone) => text(zone));

export const isZone = (zone: unknown): zone is string => text(zone) !== "" && clockOf(text(zone)) !== null;

/** The zone that a meet names, if it names one. */
export const meetZone = (meet: MeetTimes) => zonesOf(meet).find(isZone) ?? null;

/** The zone that a meet's times are read in. */
export const meetTimezone = (meet: MeetTimes) => meetZone(meet) ?? DEFAULT_MEET_TIMEZONE;

export function deviceZone() {
  const zone = deviceTimezone();
  return isZone(zone) ? zone : null;
}

export const meetInstant = (meet: MeetTimes, date: unknown, time: unknown, dayOffset = 0) =>
  zonedInstant(meetTimezone(meet), date, time, dayOffset);

export const meetToday = (meet: MeetTimes, now: Instant = Date.now()) =>
  new Date(wallClockNow(meetTimezone(meet), now)).toISOString().slice(0, 10);

export const meetSortKey = (meet: MeetTimes) => meetInstant(meet, meet?.date, "12:00");

/** Meets without a key come last. */
export function compareSortKeys(a: unknown, b: unknown) {
  const one = typeof a === "number" ? a : Number.POSITIVE_INFINITY;
  const other = typeof b === "number" ? b : Number.POSITIVE_INFINITY;
  if (one === other) return 0;
  return one < other ? -1 : 1;
}

/** The first day's start and, if it is known, its end. */
export function meetSpan(meet: MeetTimes) {
  const startsAt = meetInstant(meet, meet?.date, readTime(meet?.startTime) ?? "00:00");
  if (startsAt === null) return { startsAt, endsAt: null };
  const endsAt = meetInstant(meet, meet?.date, meet?.endTime);
  const overnight = endsAt !== null && endsAt <= startsAt;
  return { startsAt, endsAt: overnight ? meetInstant(meet, meet?.date, meet?.endTime, 1) : endsAt };
}

function assumedEnd(start: string) {
  const [hour, minute] = start.split(":");
  return `${String((Number(hour) + ASSUMED_DURATION_HOURS) % 24).padStart(2, "0")}:${minute}`;
}

const slot = (date: string, start?: string, end?: string): Slot =>
  start ? { date, start, end: end ?? assumedEnd(start) } : { date, start: "00:00", end: end ?? "23:59" };

/** The last of a meet's single dates. */
export function finalDatesSlot(meet: MeetTimes) {
  const entries = Array.isArray(meet?.dates) ? meet.dates : [];
  const [last] = entries
    .map((entry) => (typeof entry === "string" ? { date: entry } : record(entry)))
    .map(({ date, startTime, endTime }) => ({
      date: readDate(date),
      start: readTime(startTime),
      end: readTime(endTime),
    }))
    .filter(({ date }) => date)
    .sort((a, b) => compareText(b.date, a.date));
  if (!last?.date) return null;
  // An entry with a start of its own doesn't end when the others do.
  if (last.start) return slot(last.date, last.start, last.end);
  return slot(last.date, readTime(meet?.startTime), last.end ?? readTime(meet?.endTime));
}

function compareText(a = "", b = "") {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

/** The session of a day that ends last: one that runs past midnight outlasts all that don't. */
function finalSession(day: string, sessions: unknown) {
  const slots = list(sessions, ({ startTime, endTime }) => {
    const start = readTime(startTime);
    return start ? slot(day, start, readTime(endTime)) : null;
  });
  const times = slots.map(({ start }) => start);
  const rank = ({ start, end }: Slot) => `${nightOffset(start, times) + (end <= start ? 1 : 0)}${end}`;
  const [last] = slots.sort((a, b) => compareText(rank(b), rank(a)));
  const isNextDay = last && ymd(day) && nightOffset(last.start, times) > 0;
  return isNextDay ? { ...last, date: addDays(day, 1) } : last;
}

/** The last stretch of time that a meet holds; a weekly one goes on without end. */
export function finalSlot(meet: MeetTimes) {
  const weekly = meet?.recurrenceType === "weekly" && Array.isArray(meet.weeklyDays) && meet.weeklyDays.length > 0;
  if (!meet || weekly) return null;
  if (meet.recurrenceType === "dates") return finalDatesSlot(meet);

  if (Array.isArray(meet.days) && meet.days.length > 0) {
    const day = record(meet.days.at(-1));
    const date = readDate(day.date) ?? readDate(meet.endDate);
    return date ? (finalSession(date, day.sessions) ?? slot(date)) : null;
  }
  const [date, start] = [readDate(meet.date), readTime(meet.startTime)];
  return date ? slot(date, start, start && readTime(meet.endTime)) : null;
}

export function meetHasEnded(meet: MeetTimes, now: Instant = Date.now()) {
  if (["completed", "ended"].includes(text(meet?.status).trim().toLowerCase())) return true;
  const last = finalSlot(meet);
  const start = readWallClock(last?.date, last?.start);
  const end = readWallClock(last?.date, last?.end);
  if (start === null || end === null) return false;
  return (end > start ? end : end + DAY) <= wallClockNow(meetTimezone(meet), now);
}

export function zoneOffsetMs(zone: string | null, at: number) {
  if (!isZone(zone) || !Number.isFinite(at)) return null;
  return wallClockNow(zone, at) - Math.floor(at / 1000) * 1000;
}

/** "EST", but not "GMT-5", which tells a member nothing. */
export function zoneLabel(zone: string | null, at: Instant = Date.now()) {
  if (!zone) return null;
  try {
    const parts = namesOf(zone)?.formatToParts(new Date(at));
    return parts?.find(({ type }) => type === "timeZoneName")?.value.match(/^[A-Z]{2,5}$/)?.[0] ?? null;
  } catch {
    return null;
  }
}

/** Whether the clocks of a zone read otherwise than the device's. */
function isElsewhere(zone: string, at: number, device: string | null) {
  const there = zoneOffsetMs(zone, at);
  const here = device ? zoneOffsetMs(device, at) : -new Date(at).getTimezoneOffset() * 60_000;
  return there !== null && here !== null && there !== here;
}

/** " PST" behind a time, where the device's clock reads otherwise. */
export function meetZoneTag(meet: MeetTimes, at?: number | null, device = deviceZone()) {
  const zone = meetZone(meet);
  const instant = typeof at === "number" && Number.isFinite(at) ? at : Date.now();
  const label = zone && isElsewhere(zone, instant, device) && zoneLabel(zone, instant);
  return label ? ` ${label}` : "";
}

/** The time of day on site, tagged; the device's own where both are the same. */
export function meetClock(meet: MeetTimes, at: number | null | undefined, device = deviceZone()) {
  const instant = Number(at);
  if (!Number.isFinite(at) || instant <= 0) return "";
  const zone = meetZone(meet);
  const timeZone = zone && isElsewhere(zone, instant, device) ? zone : undefined;
  const time = new Date(instant).toLocaleTimeString("en-CA", { hour: "numeric", minute: "2-digit", timeZone });
  return time + meetZoneTag(meet, instant, device);
}
