import { withTimeout } from "@/lib/deadline";
import { uniqueBy } from "@/lib/lists";
import { createStore } from "@/lib/store";
import { fetchJourneyEntries } from "@/services/garage/journal";
import { PATIENCE_MS } from "@/ui/load/useLoad";
import type { EntryCounts, JourneyEntry, JourneyPage } from "../../journal/entries.rules";
import { noteEntries } from "../../journal/entryLikes";
import { BUILD_ENTRY_KINDS, type EntryKind } from "../../journal/journalKinds.rules";

const PAGE_SIZES = { build: 10, general: 10, photos: 30 };
const REORDER_PAGE_SIZE = 50;

export type Section = {
  entries: JourneyEntry[];
  /** Asks for the next page; absent at the end. */
  lastKey?: string;
  /** A first page has arrived or failed since the screen was last focused. */
  loaded: boolean;
  /** The newest first page didn't arrive. */
  failed: boolean;
  loadingMore: boolean;
  refreshing: boolean;
};

type State = Record<EntryKind, Section> & { counts?: EntryCounts; customOrder: boolean };

const EMPTY: Section = { entries: [], loaded: false, failed: false, loadingMore: false, refreshing: false };

const idOf = ({ id }: JourneyEntry) => id;
const nextKeyOf = ({ hasMore, lastKey }: JourneyPage) => (hasMore ? lastKey : undefined);

/** The three sections of a build's journal for one visit of its page. */
export function createJournal(buildId: string) {
  const store = createStore<State>({ build: EMPTY, general: EMPTY, photos: EMPTY, customOrder: false });
  /** The clock's reading at each section's newest first-page load; 0 while it needs one. Older responses are dropped. */
  const generations = { build: 0, general: 0, photos: 0 };
  let clock = 0;

  const change = (kind: EntryKind, changes: Partial<Section>) =>
    store.set({ ...store.get(), [kind]: { ...store.get()[kind], ...changes } });

  async function fetchPage(kind: EntryKind, lastKey?: string) {
    const askedAt = Date.now();
    const asked = fetchJourneyEntries(buildId, { limit: PAGE_SIZES[kind], lastKey, kind });
    const page = await withTimeout(PATIENCE_MS, asked).catch(() => null);
    if (page) noteEntries(page.updates, askedAt);
    return page;
  }

  async function loadFirst(kind: EntryKind, refreshing = false) {
    const generation = ++clock;
    generations[kind] = generation;
    const { loaded, failed } = store.get()[kind];
    change(kind, { refreshing, loaded: loaded && !failed, failed: false, loadingMore: false });
    const page = await fetchPage(kind);
    if (generations[kind] !== generation) return;
    if (!page) return change(kind, { loaded: true, failed: true, refreshing: false });

    const now = store.get();
    const section = { ...EMPTY, entries: uniqueBy(page.updates, idOf), lastKey: nextKeyOf(page), loaded: true };
    const customOrder = kind === "build" ? page.customOrder === true : now.customOrder;
    store.set({ ...now, [kind]: section, counts: page.counts ?? now.counts, customOrder });
  }

  async function loadMore(kind: EntryKind) {
    const { entries, lastKey, loaded, loadingMore, refreshing } = store.get()[kind];
    if (!lastKey || !loaded || loadingMore || refreshing) return;
    const generation = generations[kind];
    change(kind, { loadingMore: true });
    const page = await fetchPage(kind, lastKey);
    if (generations[kind] !== generation || store.get()[kind].entries !== entries) return;
    const next = page ? nextKeyOf(page) : undefined;
    change(kind, {
      entries: uniqueBy([...entries, ...(page?.updates ?? [])], idOf),
      lastKey: next === lastKey ? undefined : next,
      loadingMore: false,
    });
  }

  return {
    store,
    loadFirst,
    loadMore,
    /** Loads a section unless it is loaded or loading. */
    open(kind: EntryKind) {
      if (generations[kind] === 0) void loadFirst(kind);
    },
    /** Every section keeps its entries, and loads again when it is next opened. */
    markStale() {
      for (const kind of BUILD_ENTRY_KINDS) {
        generations[kind] = 0;
        change(kind, { loaded: false, loadingMore: false, refreshing: false });
      }
    },
  };
}

/** All build updates, for reordering. Fails when the service's paging would never end. */
export async function fetchAllBuildUpdates(buildId: string) {
  const entries: JourneyEntry[] = [];
  const keys = new Set<string>();
  let lastKey: string | undefined;
  for (;;) {
    const page = await fetchJourneyEntries(buildId, { limit: REORDER_PAGE_SIZE, lastKey, kind: "build" });
    entries.push(...page.updates);
    if (!page.hasMore) return uniqueBy(entries, idOf);
    lastKey = page.lastKey;
    if (!lastKey || keys.has(lastKey)) throw new Error("The journal's pages don't end");
    keys.add(lastKey);
  }
}
