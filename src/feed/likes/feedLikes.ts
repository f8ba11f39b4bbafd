import { staleCounts, toggleFeedItemLike } from "@/services/feed/likes";
import type { FeedItem, LikeStats } from "../feed.rules";
import { createHeldLikes } from "./heldLikes";
import { likeStatsOf } from "./likes.rules";

/** The likes of one screen's items, by item id. Where it holds none, the item's own count. */
export function createFeedLikes() {
  const { store, keep, isBusy, isNews, load, turn, take } = createHeldLikes();
  const known = (item: FeedItem) => store.get().stats.get(item.id) ?? likeStatsOf(item);

  /**
   * Loads the counts that the feed doesn't keep up to date. With `askedAt`, the moment when these items were asked
   * for, the others' own counts take over from what was held before, wherever else the screen shows them.
   */
  async function hydrate(items: readonly FeedItem[], signedIn: boolean, askedAt?: number) {
    const { ids, loads } = staleCounts(items, signedIn);
    if (askedAt !== undefined) {
      const fresh = items.filter(({ id }) => !ids.has(id) && isNews(id, askedAt));
      keep(fresh.map((item) => [item.id, likeStatsOf(item)]));
    }
    await Promise.all(loads.map(load));
  }

  /** False when it failed. A press while one runs does nothing. */
  async function toggle(item: FeedItem) {
    if (isBusy(item.id)) return true;
    return turn(item.id, known(item), () => toggleFeedItemLike(item)).then(
      () => true,
      () => false,
    );
  }

  return {
    store,
    hydrate,
    toggle,
    /** What the item's own page says. */
    take: (item: FeedItem, found: Partial<LikeStats>) => take(item.id, { ...known(item), ...found }),
  };
}
