import { SENDING_MS, within } from "@/lib/deadline";
import { createStore, type Store } from "@/lib/store";
import { type LikeStats, withLike } from "../feed.rules";

type Shown = { stats: ReadonlyMap<string, LikeStats>; likeBusy: ReadonlySet<string> };
export type HeldLikes = Store<Shown>;

/** The hearts and counts that one screen holds, by id. */
export function createHeldLikes() {
  const store = createStore<Shown>({ stats: new Map(), likeBusy: new Set() });
  /** When the viewer last turned a like: what was asked for before then doesn't know of it. */
  const turnedAt = new Map<string, number>();

  const keep = (stats: Iterable<[string, LikeStats]>) =>
    store.set({ ...store.get(), stats: new Map([...store.get().stats, ...stats]) });

  const isBusy = (id: string) => store.get().likeBusy.has(id);

  /** Whether an answer that was asked for at that moment may still say how the like stands. */
  const isNews = (id: string, askedAt: number) =>
    !isBusy(id) && (turnedAt.get(id) ?? Number.NEGATIVE_INFINITY) < askedAt;

  /** Loads counts, and keeps those that are news. */
  async function load(read: () => Promise<ReadonlyMap<string, LikeStats>>) {
    const askedAt = Date.now();
    const found = await read().catch(() => null);
    if (found?.size) keep([...found].filter(([id]) => isNews(id, askedAt)));
  }

  function setBusy(id: string, busy: boolean) {
    const likeBusy = new Set(store.get().likeBusy);
    if (busy) likeBusy.add(id);
    else likeBusy.delete(id);
    turnedAt.set(id, Date.now());
    store.set({ ...store.get(), likeBusy });
  }

  /** Shows at once; the service's answer decides. A failure, or no answer at all, takes it back. */
  async function turn(id: string, before: LikeStats, send: () => Promise<boolean>) {
    const wanted = !before.liked;
    setBusy(id, true);
    keep([[id, withLike(before, wanted)]]);
    try {
      const liked = await within(SENDING_MS, send());
      if (liked !== wanted) keep([[id, withLike(before, liked)]]);
    } catch (error) {
      keep([[id, before]]);
      throw error;
    } finally {
      setBusy(id, false);
    }
  }

  /** Takes over what is known elsewhere, unless a like is on its way. */
  function take(id: string, stats: LikeStats) {
    if (isBusy(id)) return;
    turnedAt.set(id, Date.now());
    const held = store.get().stats.get(id);
    const isSame = held?.liked === stats.liked && held.likes === stats.likes && held.comments === stats.comments;
    if (!isSame) keep([[id, stats]]);
  }

  return { store, keep, isBusy, isNews, load, turn, take };
}
