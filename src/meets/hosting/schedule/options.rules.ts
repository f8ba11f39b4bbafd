import { numeric, type Raw, records, trimmed } from "@/lib/read";
import { hasDateForm } from "@/ui/time/days.rules";
import { byDate, type ScheduleDay, type ScheduleStop, stopsInOrder } from "./schedule.rules";

// The items that a stop can be linked to: a photo spot, another meet or a route.

export const TYPEAHEAD_MIN = 2;
export const TYPEAHEAD_DEBOUNCE_MS = 250;
export const TYPEAHEAD_LIMIT = 8;

export type TypeaheadOption = {
  id: string;
  name: string;
  /** Only for meets. */
  when?: string | null;
  /** This and the following fields are only for photo spots. */
  city?: string;
  latitude?: number | null;
  longitude?: number | null;
  coverUrl?: string | null;
};

export type OptionSearch = (query: string, signal: AbortSignal) => Promise<TypeaheadOption[]>;

export const shouldSearch = (query: unknown) => trimmed(query).replace(/^@/, "").length >= TYPEAHEAD_MIN;

/** For duplicate ids, the first option is used. */
export const mergeOptions = (...lists: (readonly TypeaheadOption[] | null | undefined)[]) =>
  lists
    .flatMap((options) => options ?? [])
    .filter(({ id, name }) => id && name)
    .filter((option, index, all) => all.findIndex(({ id }) => id === option.id) === index);

function meetOptions(meets: Raw[], leftOut: string | undefined, keeps: (meet: Raw, when: string | null) => boolean) {
  return mergeOptions(
    meets.flatMap((meet) => {
      const id = trimmed(meet.id);
      const day = trimmed(meet.date).slice(0, 10);
      const when = hasDateForm(day) ? day : null;
      return id !== leftOut && keeps(meet, when) ? { id, name: trimmed(meet.title), when } : [];
    }),
  );
}

export const meetOptionsFromList = (meets: unknown, today: string, leftOut?: string) =>
  meetOptions(records(meets), leftOut, (meet, when) => meet.recurrenceType === "weekly" || !when || when >= today);

export const meetOptionsFromSearch = (items: unknown, today: string, leftOut?: string) =>
  meetOptions(
    records(items).filter(({ kind }) => !kind || kind === "meet"),
    leftOut,
    (meet, when) => meet.weekly === true || (!!when && when >= today),
  ).slice(0, TYPEAHEAD_LIMIT);

export const routeOptionsFrom = (routes: unknown) =>
  mergeOptions(
    records(routes).map(({ routeId, name }) => ({ id: trimmed(routeId), name: trimmed(name) || "Saved route" })),
  );

function degrees(value: unknown, most: number) {
  const read = numeric(value);
  return read !== null && Math.abs(read) <= most ? read : null;
}

export const spotOptionsFrom = (spots: unknown) =>
  mergeOptions(
    records(spots).map((spot) => ({
      id: trimmed(spot.id),
      name: trimmed(spot.name),
      city: trimmed(spot.city),
      latitude: degrees(spot.latitude, 90),
      longitude: degrees(spot.longitude, 180),
      coverUrl: trimmed(spot.coverUrl) || null,
    })),
  ).slice(0, TYPEAHEAD_LIMIT);

export function spotToStopPatch({ id, name, city = "", latitude = null, longitude = null }: TypeaheadOption) {
  const hasPoint = latitude !== null && longitude !== null && !!(latitude || longitude);
  return {
    spotId: id,
    spotName: name,
    placeName: name,
    placeAddress: "",
    placeCity: city,
    placeLat: hasPoint ? latitude : null,
    placeLng: hasPoint ? longitude : null,
  };
}

/** Keeps the place's name when the host has changed it since. */
export const clearSpotPatch = ({ spotName, placeName }: ScheduleStop) => ({
  spotId: "",
  spotName: "",
  placeLat: null,
  placeLng: null,
  ...(spotName && placeName.trim() === spotName.trim() && { placeName: "", placeCity: "" }),
});

/** The key of the stop where the event starts. Stops without a time come after those with one. */
export function startStopKey(days: readonly ScheduleDay[]) {
  const first = byDate(days.filter(({ date }) => date))[0] ?? days[0];
  return first && stopsInOrder(first)[0]?.key;
}
