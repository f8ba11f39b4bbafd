// The member's filter for the Meets tab, as the users service stores it.
import { oneOf, record } from "@/lib/read";
import { addDays, hasDateForm, weekdayIndex, ymd } from "@/ui/time/days.rules";
import { type FilterPlace, readPlace, samePlace } from "./places.rules";
import { DEFAULT_FILTER_RADIUS_KM, RADIUS_STOPS_KM } from "./radius.rules";

export const MEET_TYPE_OPTIONS = [
  { key: "all", label: "Any type" },
  { key: "car_show", label: "Car show" },
  { key: "cruise", label: "Cruise" },
  { key: "track_day", label: "Track day" },
  { key: "social", label: "Social" },
  { key: "workshop", label: "Workshop" },
  { key: "other", label: "Other" },
] as const;

export const WHEN_OPTIONS = [
  { key: "any", label: "Any time" },
  { key: "today", label: "Today" },
  { key: "weekend", label: "This weekend" },
  { key: "next7", label: "Next 7 days" },
  { key: "dates", label: "Pick dates" },
] as const;

export const PRICE_OPTIONS = [
  { key: "any", label: "Any" },
  { key: "free", label: "Free" },
  { key: "ticketed", label: "Ticketed" },
  { key: "door", label: "At the door" },
] as const;

export const SORT_OPTIONS = [
  { key: "soonest_nearby", label: "Soonest nearby" },
  { key: "soonest", label: "Soonest" },
  { key: "closest", label: "Closest" },
  { key: "popular", label: "Most going" },
  { key: "newest", label: "Newest" },
] as const;

export type MeetFilterPrefs = {
  /** Null means "Anywhere". */
  radiusKm: number | null;
  place: FilterPlace | null;
  when: (typeof WHEN_OPTIONS)[number]["key"];
  /** Only set when `when` is "dates". */
  from?: string;
  to?: string;
  type: (typeof MEET_TYPE_OPTIONS)[number]["key"];
  price: (typeof PRICE_OPTIONS)[number]["key"];
  sort: (typeof SORT_OPTIONS)[number]["key"];
};

export type When = Pick<MeetFilterPrefs, "when" | "from" | "to">;

export const defaultMeetFilters = (): MeetFilterPrefs => ({
  radiusKm: DEFAULT_FILTER_RADIUS_KM,
  place: null,
  when: "any",
  type: "all",
  price: "any",
  sort: "soonest_nearby",
});

const keyAmong = <Key>(options: readonly { key: Key }[], value: unknown) =>
  options.find(({ key }) => key === value)?.key;
const dayKeyOf = (value: unknown) => (hasDateForm(value) ? ymd(value) : null);

function readWhen(raw: Record<string, unknown>, todayKey = ""): When {
  const when = keyAmong(WHEN_OPTIONS, raw.when) ?? "any";
  if (when !== "dates") return { when };
  const from = dayKeyOf(raw.from);
  const to = dayKeyOf(raw.to) ?? from;
  return from && to && to >= from && to >= todayKey ? { when, from, to } : { when: "any" };
}

/** With `todayKey`, a date range in the past is removed. */
export function normalizeMeetFilters(stored: unknown, todayKey?: string): MeetFilterPrefs {
  const raw = record(stored);
  const defaults = defaultMeetFilters();
  return {
    radiusKm: raw.radiusKm === null ? null : (oneOf(RADIUS_STOPS_KM, raw.radiusKm) ?? defaults.radiusKm),
    place: readPlace(raw.place),
    ...readWhen(raw, todayKey),
    type: keyAmong(MEET_TYPE_OPTIONS, raw.type) ?? defaults.type,
    price: keyAmong(PRICE_OPTIONS, raw.price) ?? defaults.price,
    sort: keyAmong(SORT_OPTIONS, raw.sort) ?? defaults.sort,
  };
}

const FIELDS = ["radiusKm", "place", "when", "type", "price", "sort"] as const;

/** The days of a date range aren't compared. */
export const changedFields = (a: MeetFilterPrefs, b: MeetFilterPrefs) =>
  FIELDS.filter((field) => (field === "place" ? !samePlace(a.place, b.place) : a[field] !== b[field]));

export const sameMeetFilters = (a: MeetFilterPrefs, b: MeetFilterPrefs) =>
  !changedFields(a, b).length && (a.when !== "dates" || (a.from === b.from && a.to === b.to));

export const meetFilterChanges = (prefs: MeetFilterPrefs) => changedFields(prefs, defaultMeetFilters()).length;

/** The first and last day of the filter; null for any time. */
export function whenWindow({ when, from, to }: When, todayKey: string) {
  if (when === "today") return { from: todayKey, to: todayKey };
  if (when === "next7") return { from: todayKey, to: addDays(todayKey, 6) };
  if (when === "weekend") {
    const toSunday = (7 - weekdayIndex(todayKey)) % 7;
    return { from: addDays(todayKey, Math.max(0, toSunday - 2)), to: addDays(todayKey, toSunday) };
  }
  return when === "dates" && from ? { from, to: to && to >= from ? to : from } : null;
}
