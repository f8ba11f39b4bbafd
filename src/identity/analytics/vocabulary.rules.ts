import { type Raw, record, text } from "@/lib/read";
import { STAFF_GROUPS } from "../staff.rules";

// Reduces a screen's data to the few values that an event may contain.

const lookUp = (words: Record<string, string>, key: unknown, other: string) =>
  (Object.hasOwn(words, text(key)) && words[text(key)]) || other;

/** Each range with its upper limit, which is excluded. */
const PRICE_BANDS = {
  "<25": 25,
  "25-100": 100,
  "100-250": 250,
  "250-500": 500,
  "500-1000": 1000,
  "1000-5000": 5000,
  "5000+": Number.POSITIVE_INFINITY,
};

const TIME_BANDS = {
  "<5s": 5,
  "5-15s": 15,
  "15-30s": 30,
  "30-60s": 60,
  "1-3m": 180,
  "3m+": Number.POSITIVE_INFINITY,
};

const bandOf = (bands: Record<string, number>, value: number) =>
  Object.keys(bands).find((band) => value < Number(bands[band])) ?? null;

export function priceBand(amount: unknown) {
  const price = typeof amount === "string" ? Number.parseFloat(amount) : amount;
  return typeof price === "number" && Number.isFinite(price) && price >= 0 ? bandOf(PRICE_BANDS, price) : null;
}

export function stepTimeBand(seconds: unknown) {
  const time = Number(seconds);
  return bandOf(TIME_BANDS, Number.isFinite(time) ? time : 0);
}

export function resultsBand(count: unknown) {
  if (typeof count !== "number" || !Number.isFinite(count) || count < 0) return undefined;
  if (count === 0) return "0";
  if (count <= 5) return "1-5";
  return count <= 20 ? "6-20" : "21+";
}

export const ONBOARDING_STEPS = ["welcome", "location", "nearby", "name", "handle", "photos", "garage", "follow"];

/** The greeting isn't counted as a step. */
export const onboardingStepAt = (index: number) =>
  (Number.isInteger(index) && index > 0 && ONBOARDING_STEPS[index]) || null;

const INTERACTION_TARGETS: Record<string, string> = {
  post: "post",
  shop_post: "post",
  meet_recap: "post",
  spotting: "post",
  build: "build",
  forum: "forum",
  forum_post: "forum",
  forum_thread: "forum",
  journey: "journey",
  journey_entry: "journey",
  meet: "meet",
  club: "club",
  club_post: "club",
  take: "take",
  car_take: "take",
  spot: "spot",
  listing: "listing",
  comment: "comment",
};

/** The kind of content that was liked or commented on. */
export const interactionTargetOf = (contentType: string) => lookUp(INTERACTION_TARGETS, contentType, "other");

/** Whether the seller is a shop ("b2c") or a member ("c2c"). */
export function listingKind(listing: unknown) {
  const { listedAs, boothId } = record(listing);
  return /^(service|behalf)$/.test(text(record(listedAs).mode)) || text(boothId) ? "b2c" : "c2c";
}

export function commerceKind(kinds: readonly unknown[]) {
  const [first] = kinds;
  if (kinds.length === 0 || !kinds.every((kind) => kind === "c2c" || kind === "b2c")) return "unknown";
  return kinds.every((kind) => kind === first) ? text(first) : "mixed";
}

const MEET_SOURCES = /^(list|map|feed|push|share|search|profile|club|weekend|deeplink|other)$/;

/** How a meet was opened. Shared links are recognised by their token. */
export function meetOpenSource(from: unknown, token?: unknown) {
  if (MEET_SOURCES.test(text(from))) return text(from);
  return text(token) ? "share" : "other";
}

const HOME_PRECISIONS = { region: "region", country: "country", address: "address", poi: "address" };
export const homeAreaPrecision = (precision: unknown) => lookUp(HOME_PRECISIONS, precision, "city");

const SEARCH_SURFACES = {
  people: "members",
  shops: "shops",
  meets: "meets",
  parts: "parts",
  threads: "forum",
  top: "global",
};
export const searchSurfaceOfTab = (tab: unknown) => lookUp(SEARCH_SURFACES, tab, "other");

export const SHARE_USAGE_ANALYTICS_KEY = "shareUsageAnalytics";

/** Members share their usage unless they have declined. */
export const sharesUsageAnalytics = (privacy: unknown) => record(privacy)[SHARE_USAGE_ANALYTICS_KEY] !== false;

/** The only properties of a person that the outside service gets. */
export function personProperties({ accountType, groups }: { accountType: unknown; groups: readonly string[] }): Raw {
  const type = text(accountType).trim().toLowerCase();
  return {
    account_type: /^[a-z][a-z0-9_-]{0,31}$/.test(type) ? type : null,
    is_staff: groups.some((group) => STAFF_GROUPS.includes(group)),
  };
}
