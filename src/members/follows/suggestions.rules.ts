import { countOf, isRecord, list, number, type Raw, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";

export const SUGGESTIONS_PATH = "/suggestions/follow";
export const SUGGESTIONS_LIMIT = 16;
export const LOCAL_SUGGESTIONS_PATH = "/suggestions/local";
/** The radius that counts as nearby when the service sends none. */
export const NEAR_KM = 100;

const LONGEST_LABEL = 48;
const MOST_REASONS = 2;

type Reason = { code: string; label: string };

export type FollowSuggestion = {
  id: string;
  username: string | null;
  name: string;
  avatar: string | null;
  bio: string | null;
  verified: boolean;
  reason: Reason | null;
  reasons: Reason[];
  carMatch: { tier: string; make: string | null; model: string | null; year: number | null } | null;
};

export type NearbyCrew = {
  id: string;
  username: string | null;
  name: string;
  avatar: string | null;
  claimed: boolean;
  linkedShopSlug: string | null;
  followersCount: number;
  meetCount: number;
  upcomingCount: number;
  city: string | null;
  distanceKm: number | null;
  following: boolean;
};

export type NearbyPerson = {
  id: string;
  username: string | null;
  name: string;
  avatar: string | null;
  verified: boolean;
  city: string | null;
  distanceKm: number | null;
  following: boolean;
};

/** `widened`: the service searched beyond `nearKm` to find anyone. */
type NearbySection<T> = { items: T[]; widened: boolean };

export type LocalSuggestions = {
  needsHomeArea: boolean;
  homeLabel: string | null;
  nearKm: number;
  crews: NearbySection<NearbyCrew>;
  people: NearbySection<NearbyPerson>;
};

const words = (value: unknown) => text(value).trim() || null;
function distance(value: unknown) {
  const km = number(value, -1);
  return km < 0 ? null : Math.round(km);
}

/** Reads each row; of rows with the same id, only the first is kept. */
function distinct<T extends { id: string }>(rows: unknown, read: (row: Raw) => T | null) {
  const taken = new Set<string>();
  return list(rows, read).filter(({ id }) => !taken.has(id) && taken.add(id));
}

function toReason(value: unknown): Reason | null {
  const code = words(record(value).code);
  const label = words(record(value).label);
  if (!code || !label) return null;
  return { code, label: label.length > LONGEST_LABEL ? `${cutText(label, LONGEST_LABEL - 1)}…` : label };
}

function toCarMatch(value: unknown) {
  const { tier, make, model, year } = record(value);
  const named = words(tier);
  return named
    ? { tier: named, make: words(make), model: words(model), year: Number.isFinite(year) ? Number(year) : null }
    : null;
}

/** The fields that all suggestions share. */
function toSomeone(row: Raw, nameless: string) {
  const id = words(row.id);
  if (!id) return null;
  const username = words(row.username);
  return { id, username, name: words(row.displayName) ?? username ?? nameless, avatar: words(row.avatar) };
}

export function toFollowSuggestion(value: unknown): FollowSuggestion | null {
  const row = record(value);
  const member = toSomeone(row, "Member");
  if (!member) return null;
  const listed = list(row.reasons, toReason).slice(0, MOST_REASONS);
  const reason = toReason(row.reason) ?? listed[0] ?? null;
  return {
    ...member,
    bio: words(row.bio)?.replace(/\s+/g, " ") ?? null,
    verified: row.verified === true,
    reason,
    reasons: listed.length || !reason ? listed : [reason],
    carMatch: toCarMatch(row.carMatch),
  };
}

/** Null when the response isn't valid. */
export function parseFollowSuggestions(answer: unknown): FollowSuggestion[] | null {
  const { success, data } = record(answer);
  const { suggestions } = record(data);
  return success === true && Array.isArray(suggestions) ? distinct(suggestions, toFollowSuggestion) : null;
}

function toNearby(row: Raw, nameless: string) {
  const someone = toSomeone(row, nameless);
  return (
    someone && {
      ...someone,
      city: words(row.city),
      distanceKm: distance(row.distanceKm),
      following: row.following === true,
    }
  );
}

function toCrew(row: Raw): NearbyCrew | null {
  const crew = toNearby(row, "Crew");
  return (
    crew && {
      ...crew,
      claimed: row.claimStatus === "claimed",
      linkedShopSlug: words(row.linkedShopSlug),
      followersCount: countOf(row.followersCount),
      meetCount: countOf(row.meetCount),
      upcomingCount: countOf(row.upcomingCount),
    }
  );
}

function toPerson(row: Raw): NearbyPerson | null {
  const person = toNearby(row, "Member");
  return person && { ...person, verified: row.verified === true };
}

function toSection<T extends { id: string }>(value: unknown, read: (row: Raw) => T | null): NearbySection<T> {
  const section = record(value);
  const items = distinct(section.items, read);
  return { items, widened: section.widened === true && items.length > 0 };
}

/** Null when the response isn't valid. */
export function parseLocalSuggestions(answer: unknown): LocalSuggestions | null {
  const { success, data } = record(answer);
  const { needsHomeArea, home, nearKm, crews, people } = record(data);
  if (success !== true || typeof needsHomeArea !== "boolean" || !isRecord(crews) || !isRecord(people)) return null;
  const km = number(nearKm);
  return {
    needsHomeArea,
    homeLabel: words(record(home).label),
    nearKm: km > 0 ? km : NEAR_KM,
    crews: toSection(crews, toCrew),
    people: toSection(people, toPerson),
  };
}
