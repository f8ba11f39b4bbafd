import { list, type Raw, record, text } from "@/lib/read";
import { foldAccents } from "@/lib/text";

export const MAX_QUERY_LENGTH = 100;
export const SEARCH_PAGE_SIZE = 20;
export const SEARCH_DEBOUNCE_MS = 250;

export const SEARCH_GROUPS = ["people", "builds", "posts", "threads", "shops", "meets", "clubs", "cars"] as const;

export type SearchGroup = (typeof SEARCH_GROUPS)[number];
/** "top" searches all groups at once; "parts" uses its own service. */
export type SearchTab = SearchGroup | "top" | "parts";
/** A search result. Its other fields depend on `kind`. */
export type SearchItem = Raw & { kind: string };
type Group = { items: SearchItem[]; nextCursor: string | null; signInRequired?: true };

/** Whether a query has enough letters and digits to search. */
export function isSearchable(query: string | null | undefined) {
  const folded = foldAccents((query ?? "").slice(0, MAX_QUERY_LENGTH));
  return folded.replace(/[^a-z\d]/g, "").length >= 2;
}

export const SEARCH_MIN_CHARS = 1;

/** The query for a typed text, without a leading "@"; null when it is too short. */
export function searchQueryOf(typed: unknown, minChars = SEARCH_MIN_CHARS) {
  const query = text(typed).trim().replace(/^@+/, "").trim();
  return query.length >= Math.max(1, minChars) ? query : null;
}

/** @public The first `cap` items that contain the typed text; none while it is too short. */
export function searchFirstFilter<T>(
  items: readonly T[],
  typed: unknown,
  textsOf: (item: T) => readonly unknown[],
  { minChars = SEARCH_MIN_CHARS, cap = 20 } = {},
) {
  const query = searchQueryOf(typed, minChars)?.toLowerCase();
  if (!query) return [];
  return items.filter((item) => textsOf(item).some((value) => text(value).toLowerCase().includes(query))).slice(0, cap);
}

export const isSearchGroup = (value: unknown): value is SearchGroup => SEARCH_GROUPS.some((group) => group === value);

export const isSearchTab = (value: unknown): value is SearchTab =>
  ["top", "parts", ...SEARCH_GROUPS].includes(text(value));

const toItem = (item: Raw) => (text(item.kind) ? ({ ...item, kind: text(item.kind) } satisfies SearchItem) : null);

export type SearchResponse = ReturnType<typeof readSearchResponse>;

export function readSearchResponse(body: unknown) {
  const data = record(record(body).data);
  const sent = data.groups;
  if (!sent || typeof sent !== "object" || Array.isArray(sent)) throw new Error("UNEXPECTED_RESPONSE");

  const groups: Partial<Record<SearchGroup, Group>> = {};
  for (const key of SEARCH_GROUPS) {
    const group = (sent as Raw)[key];
    if (!group || typeof group !== "object") continue;
    const { items, nextCursor, signInRequired } = record(group);
    groups[key] = {
      items: list(items, toItem),
      nextCursor: text(nextCursor) || null,
      ...(signInRequired === true && { signInRequired }),
    };
  }
  const { text: words, handleOnly } = record(data.query);
  return {
    query: { text: text(words), handleOnly: handleOnly === true },
    type: isSearchTab(data.type) ? data.type : ("top" as const),
    signedIn: data.signedIn === true,
    groups,
  };
}
