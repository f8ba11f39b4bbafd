import { activeSub } from "@/identity/auth";
import { withTimeout } from "@/lib/deadline";
import { firstScreenShows } from "@/lib/firstScreen";
import { createStore } from "@/lib/store";
import type { MarketListing } from "@/market/listings.rules";
import { fetchMyFlags } from "@/services/feed/flags";
import { type ContentFlags, EMPTY_FLAGS, followedShopIds } from "@/services/feed/flags.rules";
import { createFeedPager } from "@/services/feed/pager";
import { fetchListings } from "@/services/market/listings";
import { getMyBooth } from "@/services/shops/booth";
import { fetchProvider } from "@/services/shops/shops";
import { latestBlock } from "@/services/users/blocks";
import type { ServiceProvider } from "@/shops/shops.rules";
import type { FeedItem } from "../feed.rules";
import { readHomeFeedCache, writeHomeFeedCache } from "./homeFeedCache";
import { flagsFromCache, viewerKey } from "./snapshot.rules";
import { type FeedTab, type InView, showable } from "./weave.rules";

const LISTINGS = 12;
const SHOPS_MS = 15_000;

type Shown = {
  flags: ContentFlags;
  /** The viewer's own shop, and those that they follow. */
  shops: ServiceProvider[];
  /** Whether these are all; undefined until they were asked for. */
  shopsKnown?: boolean;
  /** What was in view when they came. */
  lastRead?: InView;
  listings: MarketListing[];
  /** The same of these. */
  listingsKnown?: boolean;
  /** Nothing has arrived yet. */
  initial: boolean;
  refreshing: boolean;
  /** How often the feed was loaded. */
  refreshes: number;
};

const START: Shown = {
  flags: EMPTY_FLAGS,
  shops: [],
  listings: [],
  initial: true,
  refreshing: false,
  refreshes: 0,
};

/** What the feeds need of the screen that shows them. */
export type Host = {
  /** Reads the likes of items that came, or came anew at `askedAt`. */
  hydrate: (items: readonly FeedItem[], askedAt?: number) => unknown;
  onStale: () => void;
};

type Change = { at: number; part: keyof ContentFlags; key: string; on: boolean };

function withChange(flags: ContentFlags, { part, key, on }: Change): ContentFlags {
  const keys = new Set(flags[part]);
  if (on) keys.add(key);
  else keys.delete(key);
  return { ...flags, [part]: keys };
}

type Shops = { own: ServiceProvider | null; followed: ServiceProvider[] };

/** A shop that is gone is left out, and one that can't be read stays as it is `held`. Null when every lookup failed. */
async function loadShops(flags: ContentFlags, held: Shops): Promise<Shops | null> {
  const ids = followedShopIds(flags);
  const [results, booth] = await Promise.all([Promise.allSettled(ids.map((id) => fetchProvider(id))), getMyBooth()]);
  if (!booth && ids.length > 0 && results.every(({ status }) => status === "rejected")) return null;
  const followed = results.flatMap(
    (result, n) => (result.status === "fulfilled" ? result.value : held.followed.find(({ id }) => id === ids[n])) ?? [],
  );
  // No booth may also be a failed request: the shop's own page tells which.
  const own = booth ?? held.own;
  if (!own || followed.some(({ id }) => id === own.id)) return { own: null, followed };
  return { own: (await fetchProvider(own.id).catch(() => own)) ?? booth, followed };
}

const NO_SHOPS: Shops = { own: null, followed: [] };

/** The two feeds of one Home screen, and what is woven into them. */
export function createHomeFeed() {
  const main = createFeedPager();
  const following = createFeedPager("following");
  const store = createStore(START);
  const show = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });

  let viewer: string | undefined;
  /** Rises with each refresh: one that was overtaken changes nothing any more. */
  let newest = 0;
  let begun: ReturnType<typeof load> | undefined;
  let seeding: Promise<void> | undefined;
  let hasListings = false;
  let heldShops = NO_SHOPS;
  let followingAt = -1;
  /** What the next start shows. */
  let kept: { items: readonly FeedItem[]; listings: readonly MarketListing[] } | undefined;
  let changes: Change[] = [];
  let inView: InView = {};
  let stopListening = () => {};

  const seen = (items: readonly FeedItem[]) => items.filter((item) => showable(store.get().flags, item));

  function load() {
    const listings = fetchListings(LISTINGS).then(
      (all) => {
        const found = all.filter(({ type }) => type !== "vehicle");
        hasListings = true;
        show({ listings: found, listingsKnown: true });
        return found;
      },
      () => {
        show({ listingsKnown: hasListings });
        return null;
      },
    );
    return { askedAt: Date.now(), items: main.reload(), listings };
  }

  /** Loads before it is known who looks: the answer serves the first refresh. */
  function begin() {
    begun ??= load();
    stopListening = latestBlock.on(() => {
      const change = latestBlock.get();
      if (change) setFlag("blocked", change.userId, change.blocked);
    });
  }

  function keep() {
    // A member who has just left must not leave their feed behind.
    if (!kept || (activeSub() ?? undefined) !== viewer) return;
    writeHomeFeedCache(viewerKey(viewer), kept.items, kept.listings, store.get().flags);
  }

  /** What the viewer hid, saved or blocked holds at once, also at a start without a connection. */
  function setFlag(part: keyof ContentFlags, key: string, on: boolean) {
    const change = { at: Date.now(), part, key, on };
    changes.push(change);
    show({ flags: withChange(store.get().flags, change) });
    keep();
  }

  async function seed(key: string) {
    const snapshot = await readHomeFeedCache(key);
    if (!snapshot || key !== viewerKey(viewer)) return;
    kept = snapshot;
    show({ flags: flagsFromCache(snapshot.flags) });
    if (main.seed(snapshot.items)) show({ initial: false, ...(!hasListings && { listings: snapshot.listings }) });
  }

  /** Shows what was kept for this viewer, and then what is new. */
  function start(sub: string | undefined, host: Host) {
    if (!seeding || sub !== viewer) {
      if (sub !== viewer) show({ flags: EMPTY_FLAGS, shops: [], shopsKnown: undefined });
      heldShops = NO_SHOPS;
      kept = undefined;
      viewer = sub;
      seeding = seed(viewerKey(sub));
    }
    return refresh(host);
  }

  async function refresh({ hydrate, onStale }: Host) {
    const mine = ++newest;
    const { askedAt, ...loading } = begun ?? load();
    begun = undefined;
    await seeding; // what it hid stays hidden if nobody can say now
    const [items, found] = await Promise.all([loading.items, viewer ? fetchMyFlags(store.get().flags) : EMPTY_FLAGS]);
    if (mine !== newest) return;

    changes = changes.filter(({ at }) => at >= askedAt);
    const flags = changes.reduce(withChange, found);
    show({ flags, initial: false, refreshing: false, refreshes: store.get().refreshes + 1 });
    firstScreenShows();
    if (items) hydrate(seen(items), askedAt);
    else if (main.store.get().items.length > 0) onStale();

    await Promise.all([showShops(flags, mine), items && keepNew(items, loading.listings, mine)]);
  }

  async function showShops(flags: ContentFlags, mine: number) {
    const found = viewer ? await withTimeout(SHOPS_MS, loadShops(flags, heldShops)).catch(() => null) : NO_SHOPS;
    if (mine !== newest) return;
    heldShops = found ?? heldShops;
    const { own, followed } = heldShops;
    const shops = own ? [own, ...followed] : followed;
    const { shops: before, lastRead } = store.get();
    show({ shops, shopsKnown: found !== null, lastRead: before.length > 0 ? lastRead : inView });
  }

  async function keepNew(items: FeedItem[], listed: ReturnType<typeof load>["listings"], mine: number) {
    const listings = (await listed) ?? store.get().listings;
    if (mine !== newest) return;
    kept = { items, listings };
    keep();
  }

  function pull(host: Host) {
    show({ refreshing: true, lastRead: undefined }); // one is at the top again
    return refresh(host);
  }

  function retry(host: Host) {
    show({ initial: true });
    return refresh(host);
  }

  /** At most once after each refresh, and only when somebody wants to see it. */
  async function wantFollowing({ hydrate }: Host) {
    const { refreshes } = store.get();
    if (!viewer || followingAt === refreshes) return;
    followingAt = refreshes;
    const askedAt = Date.now();
    const items = await following.reload();
    if (items) hydrate(seen(items), askedAt);
  }

  function retryFollowing(host: Host) {
    followingAt = -1;
    following.store.set({ ...following.store.get(), error: null, loaded: false });
    return wantFollowing(host);
  }

  async function loadMore(pager: typeof main, { hydrate }: Host) {
    const { initial, refreshing } = store.get();
    const askedAt = Date.now();
    if (!initial && !refreshing) hydrate(seen(await pager.loadMore()), askedAt);
  }

  const find = (id: string) =>
    [main, following].flatMap((pager) => pager.store.get().items).find((item) => item.id === id);

  function remove(id: string) {
    main.remove(id);
    following.remove(id);
    if (kept) kept = { ...kept, items: kept.items.filter((item) => item.id !== id) };
    keep();
  }

  /** What is in view stays where it is when the shops come. */
  function see(tab: FeedTab, post?: string) {
    inView = { ...inView, [tab]: post };
  }

  /** The screen has gone: nothing that is still on its way may be kept. */
  function end() {
    newest++;
    kept = undefined;
    stopListening();
  }

  return {
    ...{ store, main, following, begin, start, refresh, pull, retry, wantFollowing, retryFollowing },
    ...{ loadMore, find, remove, setFlag, see, end },
  };
}
