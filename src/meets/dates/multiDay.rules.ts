import { isRecord, list, record, records, text } from "@/lib/read";
import { isOtherYear, monthAndDay, todayYmd, weekdayWord } from "@/ui/time/days.rules";
import { fmt12 } from "@/ui/time/timeLabels.rules";
import type { MaybeMeet } from "../meet.rules";

// An event with several days. Each day has a date and sessions, and there can be day tickets besides the passes.

export type Audience = "driver" | "spectator";

export type EventSession = {
  id: string;
  title: string;
  description: string;
  startTime: string;
  endTime: string;
  audience: string;
  /** Kept as it was sent, for `placeLine` and directions. Null when there is none or the viewer may not see it. */
  place: Record<string, unknown> | null;
  routeId: string;
  routeName: string;
  /** Whether the session has a route that the viewer may not see. */
  routeLocked: boolean;
  routeGrant: string;
  meetId: string;
  meetTitle: string;
  spotId: string;
  spotName: string;
};

/** Other fields are kept as they were sent. */
export type EventDay = Record<string, unknown> & { id: string; date: string; sessions: EventSession[] };

/** The days that the viewer's tickets are valid for. */
export type DayAccess = { pass: boolean; dayIds: string[]; audience: Audience | null };

export const isMultiDay = (meet: MaybeMeet) => Array.isArray(meet?.days) && meet.days.length > 0;

export const daysOf = (meet: MaybeMeet): EventDay[] =>
  records(meet?.days).map((day) => ({
    ...day,
    id: text(day.id),
    date: text(day.date),
    sessions: list(records(day.sessions), (session) => ({
      id: text(session.id),
      title: text(session.title),
      description: text(session.description),
      startTime: text(session.startTime),
      endTime: text(session.endTime),
      audience: text(session.audience),
      place: isRecord(session.place) ? session.place : null,
      routeId: text(session.routeId),
      routeName: text(session.routeName),
      routeLocked: session.routeLocked === true,
      routeGrant: text(session.routeGrant),
      meetId: text(session.meetId),
      meetTitle: text(session.meetTitle),
      spotId: text(session.spotId),
      spotName: text(session.spotName),
    })),
  }));

export function holdsDay(access: unknown, dayId: string) {
  const { pass, dayIds } = record(access);
  return pass === true || (Array.isArray(dayIds) && dayIds.includes(dayId));
}

export const sessionsFor = <Session extends { audience?: unknown }>(
  day: { sessions: readonly Session[] },
  audience?: string | null,
) => day.sessions.filter((session) => !audience || session.audience === "all" || session.audience === audience);

type Dated = { date: string };

/** Also accepts "2025-1-5". A day beyond the end of its month moves into the next one. */
function dateOf({ date }: Dated) {
  const [year, month, day] = date.split("-").map(Number);
  if (!year || !month || !day) return null;
  const read = todayYmd(new Date(year, month - 1, day, 12));
  return /^\d{4}-/.test(read) ? read : null;
}

// A date that can't be parsed is shown as it was sent.

export function weekday(day: Dated) {
  const date = dateOf(day);
  return date ? weekdayWord(date) : day.date;
}

export function monthDay(day: Dated, withYear?: boolean) {
  const date = dateOf(day);
  return date ? monthAndDay(date, withYear) : day.date;
}

export const dayLabel = (day: Dated) => (dateOf(day) ? `${weekday(day)} ${monthDay(day)}` : day.date);

/** "Jan 3–5", "Jan 30 – Feb 2", "Dec 30, 2026 – Jan 2, 2027". */
export function dateRangeLabel(days: readonly Dated[]) {
  const first = days[0];
  const last = days.at(-1);
  if (!first || !last) return "";
  if (first.date === last.date) return monthDay(first);
  const from = dateOf(first);
  const to = dateOf(last);
  const withYear = [from, to].some((date) => date !== null && isOtherYear(date));
  if (from && to && from.slice(0, 7) === to.slice(0, 7)) {
    return `${monthDay(first, false)}–${Number(to.slice(8))}${withYear ? `, ${to.slice(0, 4)}` : ""}`;
  }
  return `${monthDay(first, withYear)} – ${monthDay(last, withYear)}`;
}

export const fmtTime = fmt12;

/** "7:00–9:00 PM", "11:00 AM–1:00 PM". */
export function fmtRange(start: string | null | undefined, end?: string | null) {
  const from = fmtTime(start);
  const to = fmtTime(end);
  if (!from || !to) return from;
  const sharesHalf = /[AP]M$/.test(from) && from.slice(-2) === to.slice(-2);
  return `${sharesHalf ? from.slice(0, -3) : from}–${to}`;
}

export function groupTiersByScope<Tier extends { scope?: unknown; dayId?: unknown }>(tiers: readonly Tier[]) {
  const days = tiers.filter(({ scope }) => scope === "day");
  return {
    passes: tiers.filter(({ scope }) => scope === "pass"),
    days,
    byDay: (dayId: string) => days.filter((tier) => tier.dayId === dayId),
  };
}
