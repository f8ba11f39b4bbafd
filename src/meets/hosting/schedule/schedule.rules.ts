import { keepDigits, keepMoneyChars, withDecimalPoint } from "@/lib/money";
import { numeric, trimmed } from "@/lib/read";
import { twoDigits } from "@/lib/text";
import type { SessionAudience } from "@/meets/tickets/passes.rules";
import { ymd } from "@/ui/time/days.rules";
import { inStopOrder } from "@/ui/time/timeOfDay.rules";

// An event's days and stops while the host edits them.

export const MAX_DAYS = 14;
export const MAX_STOPS = 20;
export const MAX_TITLE = 80;
export const MAX_VENUE = 120;
export const MAX_ADDRESS = 200;
export const DEFAULT_REMINDER_MINUTES = 30;
export const MAX_REMINDER_MINUTES = 180;

export type ScheduleStop = {
  /** Identifies the stop in the editor. It is never sent. */
  key: string;
  time: string;
  title: string;
  placeName: string;
  placeAddress: string;
  placeCity: string;
  routeId: string;
  routeName: string;
  meetId: string;
  meetTitle: string;
  spotId: string;
  spotName: string;
  /** The coordinates are set only by choosing a photo spot. */
  placeLat: number | null;
  placeLng: number | null;
  lobby: boolean;
  notify: boolean;
  audience: SessionAudience;
};

export type ScheduleDay = { key: string; date: string; title: string; stops: ScheduleStop[] };
export type ScheduleSettings = { spectators: boolean; reminderMinutes: string };

/** Prices and numbers are stored as typed. */
export type SchedulePricing = {
  ticketed: boolean;
  driverPrice: string;
  driverSpots: string;
  spectatorPrice: string;
  spectatorSpots: string;
};

let keysMade = 0;
export const newKey = (prefix: string) => `${prefix}${Date.now().toString(36)}${(keysMade++).toString(36)}`;

export const newStop = (overrides?: Partial<ScheduleStop>): ScheduleStop => ({
  key: newKey("s"),
  time: "",
  title: "",
  placeName: "",
  placeAddress: "",
  placeCity: "",
  routeId: "",
  routeName: "",
  meetId: "",
  meetTitle: "",
  spotId: "",
  spotName: "",
  placeLat: null,
  placeLng: null,
  lobby: false,
  notify: true,
  audience: "all",
  ...overrides,
});

export const newDay = (overrides?: Partial<ScheduleDay>): ScheduleDay => ({
  key: newKey("d"),
  date: "",
  title: "",
  stops: [newStop()],
  ...overrides,
});

/** Reads "7", "730 p.m." or "19:30" as "HH:MM"; null when it isn't a time. */
export function parseTime(value: unknown) {
  const typed = String(value ?? "")
    .trim()
    .toLowerCase()
    .replace(/\./g, "");
  const [, hourDigits, minuteDigits = "0", half] = /^(\d{1,2})(?::?(\d{2}))?\s*(?:([ap])m?)?$/.exec(typed) ?? [];
  const hours = Number(hourDigits);
  const minutes = Number(minuteDigits);
  const isHour = half ? hours >= 1 && hours <= 12 : hours <= 23;
  if (!isHour || minutes > 59) return null;
  return `${twoDigits(half ? (hours % 12) + (half === "p" ? 12 : 0) : hours)}:${twoDigits(minutes)}`;
}

/** Reads "$1,250" as 1250 and "15,50" as 15.5; 0 when it isn't a number. */
export const readPrice = (typed: string) => numeric(withDecimalPoint(keepMoneyChars(typed))) ?? 0;

export const readCount = (typed: string) => numeric(keepDigits(typed)) ?? 0;

export const isValidDate = (date: string) => ymd(date) === date;

export function reminderMinutesOf(typed: string) {
  const minutes = Math.floor(numeric(typed) ?? DEFAULT_REMINDER_MINUTES);
  return minutes >= 0 && minutes <= MAX_REMINDER_MINUTES ? minutes : DEFAULT_REMINDER_MINUTES;
}

/** A route or coordinates alone don't count as naming a stop's place. */
export const stopNamesPlace = ({ placeName, placeAddress, placeCity, spotId, meetId }: ScheduleStop) =>
  [placeName, placeAddress, placeCity, spotId, meetId].some(trimmed);

export const byDate = (days: readonly ScheduleDay[]) => [...days].sort((a, b) => a.date.localeCompare(b.date));

export const stopsInOrder = ({ stops }: ScheduleDay) => inStopOrder(stops, ({ time }) => parseTime(time));

/** The first stop of the earliest day. */
export function headlineOf(days: readonly ScheduleDay[]) {
  const [first] = byDate(days.filter(({ date }) => isValidDate(date)));
  const startTime = parseTime(first && stopsInOrder(first)[0]?.time);
  return first && startTime ? { date: first.date, startTime } : null;
}

/** The total revenue if every ticket is sold. */
export function grossOf({ spectators }: ScheduleSettings, pricing: SchedulePricing) {
  if (!pricing.ticketed) return 0;
  const fromSpectators = spectators ? readPrice(pricing.spectatorPrice) * readCount(pricing.spectatorSpots) : 0;
  return readPrice(pricing.driverPrice) * readCount(pricing.driverSpots) + fromSpectators;
}

/** The list with one item changed, or without that item when the patch is null. */
export const patched = <Item extends { key: string }>(items: Item[], key: string, patch: Partial<Item> | null) =>
  items.flatMap((item) => (item.key === key ? (patch ? [{ ...item, ...patch }] : []) : [item]));
