import { createStore } from "@/lib/store";
import { staleCounts, toggleFeedItemLike } from "@/services/feed/likes";
import { type FeedItem, type LikeStats, withLike } from "../feed.rules";
import { likeStatsOf } from "./likes.rules";

type Shown = { stats: ReadonlyMap<string, LikeStats>; likeBusy: ReadonlySet<string> };

/** The hearts and counts of one screen's items, by item id. Where it holds none, the item's own count. */
export function createFeedLikes() {
  const store = createStore<Shown>({ stats: new Map(), likeBusy: new Set() });
  /** When the viewer last turned an item's like: what was asked for before then doesn't know of it. */
  const turnedAt = new Map<string, number>();

  const keep = (stats: Iterable<[string, LikeStats]>) =>
    store.set({ ...store.get(), stats: new Map([...store.get().stats, ...stats]) });

  const knows = (id: string, askedAt: number) =>
    !store.get().likeBusy.has(id) && (turnedAt.get(id) ?? Number.NEGATIVE_INFINITY) < askedAt;

  function setBusy(id: string, busy: boolean) {
    const likeBusy = new Set(store.get().likeBusy);
    if (busy) likeBusy.add(id);
    else likeBusy.delete(id);
    turnedAt.set(id, Date.now());
    store.set({ ...store.get(), likeBusy });
  }

  /**
   * Loads the counts that the feed doesn't keep up to date. With `askedAt`, the moment when these items were asked
   * for, the others' own counts take over from what was held before, wherever else the screen shows them.
   */
  async function hydrate(items: readonly FeedItem[], signedIn: boolean, askedAt?: number) {
    const { ids, loads } = staleCounts(items, signedIn);
    if (askedAt !== undefined) {
      const stats = new Map(store.get().stats);
      for (const item of items) {
        if (!ids.has(item.id) && knows(item.id, askedAt)) stats.set(item.id, likeStatsOf(item));
      }
      store.set({ ...store.get(), stats });
    }
    const now = Date.now();
    await Promise.all(
      loads.map(async (load) => {
        const found = await load().catch(() => null);
        if (found?.size) keep([...found].filter(([id]) => knows(id, now)));
      }),
    );
  }

  /** Shows at once; the service's answer decides. False when it failed; a press while one runs does nothing. */
  async function toggle(item: FeedItem) {
    const { id } = item;
    if (store.get().likeBusy.has(id)) return true;
    const before = store.get().stats.get(id) ?? likeStatsOf(item);
    const wanted = !before.liked;
    setBusy(id, true);
    keep([[id, withLike(before, wanted)]]);
    try {
      const liked = await toggleFeedItemLike(item);
      if (liked !== wanted) keep([[id, withLike(before, liked)]]);
      return true;
    } catch {
      keep([[id, before]]);
      return false;
    } finally {
      setBusy(id, false);
    }
  }

  /** Takes over what the item's own page says. */
  function take(item: FeedItem, found: Partial<LikeStats>) {
    const { stats, likeBusy } = store.get();
    if (likeBusy.has(item.id)) return;
    turnedAt.set(item.id, Date.now());
    keep([[item.id, { ...(stats.get(item.id) ?? likeStatsOf(item)), ...found }]]);
  }

  return { store, hydrate, toggle, take };
}
