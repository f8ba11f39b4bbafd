import type { ActiveMention } from "@/members/mentions/bioMentions.rules";
import { memberOption } from "@/members/mentions/options.rules";
import { searchAll } from "@/services/search";
import { useDebouncedQuery } from "@/ui/load/useDebouncedQuery";
import {
  MENTION_SUGGEST_DEBOUNCE_MS,
  MIN_MENTION_QUERY,
  mentionSearchable,
  mentionSuggestions,
} from "./suggestions.rules";

async function findPeople(q: string, signal: AbortSignal) {
  const { groups } = await searchAll({ q, type: "people", signal });
  const people = groups.people?.items.filter(({ kind, isSelf }) => kind === "person" && isSelf !== true);
  return mentionSuggestions(people).flatMap((person) => memberOption(person) ?? []);
}

/** Suggestions for the mention being typed. `short` is true while there is too little text to search. */
export function useMentionSuggestions(active: ActiveMention | null) {
  const query = active && active.query.length >= MIN_MENTION_QUERY ? active.query : "";
  const asked = mentionSearchable(query) ? query : "";
  const [found, setFound] = useDebouncedQuery(
    asked,
    (q, signal) => findPeople(q, signal).catch(() => []),
    MENTION_SUGGEST_DEBOUNCE_MS,
  );
  // Clears the suggestions, so that they don't show for the next mention.
  if (!asked && found) setFound(undefined);
  return { short: query !== "" && !asked, people: (asked && found?.value) || [] };
}
