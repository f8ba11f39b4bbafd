import { activeSub } from "@/identity/auth";
import type { MarketListing } from "@/market/listings.rules";
import type { ContentFlags } from "@/services/feed/flags.rules";
import type { FeedItem } from "../feed.rules";
import { readHomeFeedCache, writeHomeFeedCache } from "./homeFeedCache";
import { viewerKey } from "./snapshot.rules";

type Kept = { items: readonly FeedItem[]; listings: readonly MarketListing[] };

/** What Home shows one viewer at the next start, before anything has loaded. */
export function createHomeSnapshot(viewer: string | undefined) {
  const key = viewerKey(viewer);
  let kept: Kept | undefined;

  function save(flags: ContentFlags) {
    // Must not write a cache for a member who has just signed out.
    if (!kept || (activeSub() ?? undefined) !== viewer) return;
    writeHomeFeedCache(key, kept.items, kept.listings, flags);
  }

  return {
    async read() {
      const found = await readHomeFeedCache(key);
      kept = found ?? kept;
      return found;
    },
    keep(loaded: Kept, flags: ContentFlags) {
      kept = loaded;
      save(flags);
    },
    /** Writes the snapshot again, with flags that have changed. */
    save,
    remove(id: string, flags: ContentFlags) {
      if (kept) kept = { ...kept, items: kept.items.filter((item) => item.id !== id) };
      save(flags);
    },
    /** Writes nothing more until the next load. What is on the device stays. */
    stop() {
      kept = undefined;
    },
  };
}
