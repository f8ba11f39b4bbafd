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
    /** Loads a section unless it has loaded or is loading. */
    open(kind: EntryKind) {
      if (generations[kind] === 0) void loadFirst(kind);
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
    const page = await fetchJourneyEntries(buildId, { limit: REORDER_PAGE_SIZE, lastKey, kind: "build" });
    entries.push(...page.updates);
    if (!page.hasMore) return uniqueBy(entries, idOf);
    lastKey = page.lastKey;
    if (!lastKey || keys.has(lastKey)) throw new Error("The journal's pages don't end");
    keys.add(lastKey);
  }
}
