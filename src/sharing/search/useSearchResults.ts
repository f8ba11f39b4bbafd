import { useEffect, useRef } from "react";
import { track } from "@/identity/analytics/analytics";
import { resultsBand, searchSurfaceOfTab } from "@/identity/analytics/vocabulary.rules";
import { searchAll, searchParts } from "@/services/search";
import { usePages } from "@/ui/load/usePages";
import { useToast } from "@/ui/toast/useToast";
import { itemKey } from "./hits.rules";
import { type Found, groupOf, resultCount, searchErrorWords } from "./results.rules";
import { SEARCH_PAGE_SIZE, type SearchTab } from "./search.rules";

const TOP_PARTS = 3;

async function find(q: string, tab: SearchTab, signal?: AbortSignal, cursor?: string): Promise<Found> {
  if (tab === "parts") return { groups: {}, parts: await searchParts(q, SEARCH_PAGE_SIZE, signal) };
  const partsOnTop = tab === "top" ? searchParts(q, TOP_PARTS, signal) : Promise.resolve([]);
  const [{ groups }, parts] = await Promise.all([
    searchAll({ q, type: tab, cursor, signal }),
    partsOnTop.catch(() => null),
  ]);
  // Without any other result, the missing parts may be all there is.
  if (!parts && Object.values(groups).every(({ items }) => !items.length)) await partsOnTop;
  return { groups, parts: parts ?? [] };
}

/** The results of a search, in pages. A new search, or leaving the screen, aborts running requests. */
export function useSearchResults(query: string, tab: SearchTab) {
  const toast = useToast();
  const running = useRef<AbortController>(undefined);
  useEffect(() => () => running.current?.abort(), []);

  return usePages(
    async (cursor: string | undefined) => {
      if (!cursor) {
        running.current?.abort();
        running.current = new AbortController();
      }
      const signal = running.current?.signal;
      const found = await find(query, tab, signal, cursor);
      if (!cursor && !signal?.aborted) {
        track("search_performed", { surface: searchSurfaceOfTab(tab), results: resultsBand(resultCount(tab, found)) });
      }
      const group = groupOf(tab, found);
      return { ...found, items: group?.items ?? [], nextToken: group?.nextCursor };
    },
    [query, tab],
    { keyOf: itemKey, onMoreError: (error) => toast(searchErrorWords(error), "error") },
  );
}
