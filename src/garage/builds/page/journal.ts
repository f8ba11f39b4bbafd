import { withTimeout } from "@/lib/deadline";
import { uniqueBy } from "@/lib/lists";
import { createStore } from "@/lib/store";
import { fetchJourneyEntries } from "@/services/garage/journal";
import { PATIENCE_MS } from "@/ui/load/useLoad";
import type { EntryCounts, JourneyEntry, JourneyPage } from "../../journal/entries.rules";
import { noteEntries } from "../../journal/entryLikes";
import { BUILD_ENTRY_KINDS, type EntryKind } from "../../journal/journalKinds.rules";

const PAGE_SIZES = { build: 10, general: 10, photos: 30 };
const MAX_PAGE_SIZE = 50;

export type Section = {
  entries: JourneyEntry[];
  /** The cursor of the next page; missing at the end. */
  lastKey?: string;
  /** Whether a first page has arrived or failed since the screen was last focused. */
  loaded: boolean;
  /** Whether the latest load of the first page failed. */
  failed: boolean;
  loadingMore: boolean;
  refreshing: boolean;
};

type State = Record<EntryKind, Section> & { counts?: EntryCounts; customOrder: boolean };

const EMPTY: Section = { entries: [], loaded: false, failed: false, loadingMore: false, refreshing: false };

const idOf = ({ id }: JourneyEntry) => id;
const nextKeyOf = ({ hasMore, lastKey }: JourneyPage) => (hasMore ? lastKey : undefined);

/** The three sections of a build's journal, for one visit to its page. */
export function createJournal(buildId: string) {
  const store = createStore<State>({ build: EMPTY, general: EMPTY, photos: EMPTY, customOrder: false });
  /**
   * Numbers each section's latest first-page load; 0 when the section has to load again. Responses to earlier loads are
   * discarded.
   */
  const generations = { build: 0, general: 0, photos: 0 };
  let clock = 0;
  /** The section whose end was reached while its first page was being loaded again. */
  let wantsMore: EntryKind | undefined;

  const change = (kind: EntryKind, changes: Partial<Section>) =>
    store.set({ ...store.get(), [kind]: { ...store.get()[kind], ...changes } });

  async function fetchPage(kind: EntryKind, lastKey?: string, limit = PAGE_SIZES[kind]) {
    const askedAt = Date.now();
    const asked = fetchJourneyEntries(buildId, { limit, lastKey, kind });
    const page = await withTimeout(PATIENCE_MS, asked).catch(() => null);
    if (page) noteEntries(page.updates, askedAt);
    return page;
  }

  /** The first page, and further ones until there are `count` entries. Null when one of them fails. */
  async function fetchFirst(kind: EntryKind, count: number) {
    const sizeAfter = (held: number) => Math.min(Math.max(count - held, PAGE_SIZES[kind]), MAX_PAGE_SIZE);
    const first = await fetchPage(kind, undefined, sizeAfter(0));
    if (!first) return null;
    let entries = uniqueBy(first.updates, idOf);
    let lastKey = nextKeyOf(first);
    while (lastKey && entries.length < count) {
      const page = await fetchPage(kind, lastKey, sizeAfter(entries.length));
      if (!page) return null;
      entries = uniqueBy([...entries, ...page.updates], idOf);
      const next = nextKeyOf(page);
      lastKey = next === lastKey ? undefined : next;
    }
    return { ...first, entries, lastKey };
  }

  /** Loads as many entries as are shown, so that the list keeps its place; a pull, at the top, only the first page. */
  async function loadFirst(kind: EntryKind, refreshing = false) {
    const generation = ++clock;
    generations[kind] = generation;
    const { entries, loaded, failed } = store.get()[kind];
    change(kind, { refreshing, loaded: loaded && !failed, failed: false, loadingMore: false });
    const found = await fetchFirst(kind, refreshing ? 0 : entries.length);
    if (generations[kind] !== generation) return;
    if (!found) return change(kind, { loaded: true, failed: true, refreshing: false });

    const now = store.get();
    const section = { ...EMPTY, entries: found.entries, lastKey: found.lastKey, loaded: true };
    const customOrder = kind === "build" ? found.customOrder === true : now.customOrder;
    store.set({ ...now, [kind]: section, counts: found.counts ?? now.counts, customOrder });
    // The list reports its end once for each length, which may be the same as before.
    if (wantsMore === kind) void loadMore(kind);
  }

  async function loadMore(kind: EntryKind) {
    const { entries, lastKey, loaded, loadingMore, refreshing } = store.get()[kind];
    wantsMore = entries.length && (!loaded || refreshing) ? kind : undefined;
    if (!lastKey || !loaded || loadingMore || refreshing) return;
    const generation = generations[kind];
    change(kind, { loadingMore: true });
    const page = await fetchPage(kind, lastKey);
    if (generations[kind] !== generation || store.get()[kind].entries !== entries) return;
    if (!page) return change(kind, { loadingMore: false });
    const next = nextKeyOf(page);
    change(kind, {
      entries: uniqueBy([...entries, ...page.updates], idOf),
      lastKey: next === lastKey ? undefined : next,
      loadingMore: false,
    });
  }

  return {
    store,
    loadFirst,
    loadMore,
    /** Loads a section unless it has loaded or is loading. */
    open(kind: EntryKind) {
      if (generations[kind] === 0) void loadFirst(kind);
    },
    /** Shows the order that the owner has saved, until the service's has loaded. */
    showOrder(entries: JourneyEntry[]) {
      const now = store.get();
      store.set({ ...now, build: { ...now.build, entries, lastKey: undefined }, customOrder: true });
    },
    /** All sections keep their entries, and load again when they are next opened. */
    markStale() {
      for (const kind of BUILD_ENTRY_KINDS) {
        generations[kind] = 0;
        change(kind, { loaded: false, loadingMore: false, refreshing: false });
      }
    },
  };
}

/** Loads all build updates for reordering. Rejects when the service returns endless pages. */
export async function fetchAllBuildUpdates(buildId: string) {
  const entries: JourneyEntry[] = [];
  const keys = new Set<string>();
  let lastKey: string | undefined;
  for (;;) {
    const page = await fetchJourneyEntries(buildId, { limit: MAX_PAGE_SIZE, lastKey, kind: "build" });
    entries.push(...page.updates);
    if (!page.hasMore) return uniqueBy(entries, idOf);
    lastKey = page.lastKey;
    if (!lastKey || keys.has(lastKey)) throw new Error("The journal's pages don't end");
    keys.add(lastKey);
  }
}
