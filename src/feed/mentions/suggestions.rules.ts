import { type Raw, text } from "@/lib/read";

export const MENTION_SUGGEST_MAX = 6;
export const MENTION_SUGGEST_DEBOUNCE_MS = 250;
export const MIN_MENTION_QUERY = 1;

/** Whether a query has enough letters and digits to search. */
export const mentionSearchable = (query: string) => query.replace(/[^a-z\d]/gi, "").length >= 2;

type Options = { max?: number; meId?: string };

/** The first search results that can be mentioned, without repeats. */
export function mentionSuggestions(people: unknown, { max = MENTION_SUGGEST_MAX, meId }: Options = {}) {
  const found = new Map<string, Raw>();
  for (const person of Array.isArray(people) ? (people as Raw[]) : []) {
    const id = text(person?.id);
    if (id && text(person.username) && id !== meId && !found.has(id)) found.set(id, person);
  }
  return [...found.values()].slice(0, max);
}
