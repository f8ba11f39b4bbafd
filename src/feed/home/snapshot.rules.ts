import { parseJson, type Raw, record, text } from "@/lib/read";
import type { MarketListing } from "@/market/listings.rules";
import type { ContentFlags } from "@/services/feed/flags.rules";
import type { FeedItem } from "../feed.rules";

// Caches the top of the feed for the app's next start.

export const FEED_CACHE_VERSION = 1;
export const FEED_CACHE_MAX_AGE_MS = 7 * 24 * 3_600_000;
export const FEED_CACHE_MAX_ITEMS = 8;
export const FEED_CACHE_MAX_LISTINGS = 12;

type CachedFlags = { blocked: string[]; saved: string[]; hidden: string[] };

export type HomeFeedSnapshot = {
  v: number;
  viewer: string;
  savedAt: number;
  /** Items as the services sent them. */
  items: FeedItem[];
  listings: MarketListing[];
  flags: CachedFlags;
};

/** The account's id in a form that can be used in a file name. */
export const viewerKey = (sub?: string | null) => (sub ?? "").replace(/[^\w-]/g, "").slice(0, 64) || "anon";

export const cacheFileName = (key: string) => `home-feed.v${FEED_CACHE_VERSION}.${key}.json`;

export const flagsToCache = ({ blocked, saved, hidden }: ContentFlags): CachedFlags => ({
  blocked: [...blocked],
  saved: [...saved],
  hidden: [...hidden],
});

export const flagsFromCache = ({ blocked, saved, hidden }: CachedFlags): ContentFlags => ({
  blocked: new Set(blocked),
  saved: new Set(saved),
  hidden: new Set(hidden),
});

export function encodeSnapshot(
  viewer: string,
  items: readonly FeedItem[],
  listings: readonly MarketListing[],
  flags: ContentFlags,
  savedAt: number,
) {
  return JSON.stringify({
    v: FEED_CACHE_VERSION,
    viewer,
    savedAt,
    items: items.slice(0, FEED_CACHE_MAX_ITEMS),
    listings: listings.slice(0, FEED_CACHE_MAX_LISTINGS),
    flags: flagsToCache(flags),
  });
}

const isTexts = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((one) => typeof one === "string");

const withIds = (value: unknown, most: number) =>
  (Array.isArray(value) ? value : [])
    .filter((one): one is Raw & { id: string } => text(record(one).id) !== "")
    .slice(0, most);

/** Null for a cache that is damaged, too old or another viewer's. */
export function decodeSnapshot(json: string, viewer: string, now: number): HomeFeedSnapshot | null {
  const { v, viewer: whose, savedAt, items, listings, flags } = record(parseJson(json));
  if (v !== FEED_CACHE_VERSION || whose !== viewer) return null;
  const age = typeof savedAt === "number" ? now - savedAt : Number.NaN;
  if (!(age >= 0 && age <= FEED_CACHE_MAX_AGE_MS)) return null;
  const { blocked, saved, hidden } = record(flags);
  if (!isTexts(blocked) || !isTexts(saved) || !isTexts(hidden)) return null;
  const kept = withIds(items, FEED_CACHE_MAX_ITEMS);
  if (kept.length === 0) return null;
  return {
    v,
    viewer,
    savedAt: now - age,
    items: kept,
    listings: withIds(listings, FEED_CACHE_MAX_LISTINGS),
    flags: { blocked, saved, hidden },
  };
}
