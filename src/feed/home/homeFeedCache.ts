import type { MarketListing } from "@/market/listings.rules";
import { listFiles, readText, removeFile, writeText } from "@/platform/files";
import type { ContentFlags } from "@/services/feed/flags.rules";
import type { FeedItem } from "../feed.rules";
import { cacheFileName, decodeSnapshot, encodeSnapshot } from "./snapshot.rules";

const PREFIX = "home-feed.";

/** The cached feed of this viewer, or null. */
export async function readHomeFeedCache(viewer: string) {
  try {
    return decodeSnapshot(readText("cache", cacheFileName(viewer)) ?? "", viewer, Date.now());
  } catch {
    return null;
  }
}

export function writeHomeFeedCache(
  viewer: string,
  items: readonly FeedItem[],
  listings: readonly MarketListing[],
  flags: ContentFlags,
) {
  if (items.length === 0) return;
  try {
    writeText("cache", cacheFileName(viewer), encodeSnapshot(viewer, items, listings, flags, Date.now()));
  } catch {} // without a cache, the next start waits for the network
}

/** Deletes the cached feeds of all members. */
export function clearHomeFeedCache() {
  for (const name of namesOfAll()) {
    try {
      removeFile("cache", name);
    } catch {} // one failure must not keep the others from being cleared
  }
}

function namesOfAll() {
  try {
    return listFiles("cache", PREFIX);
  } catch {
    return []; // the cache folder doesn't exist
  }
}
