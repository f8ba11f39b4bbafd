import { listShops } from "@/services/shops/reputation";
import { searchUsers } from "@/services/users/me";
import { useDebouncedQuery } from "@/ui/load/useDebouncedQuery";
import type { ActiveMention } from "./bioMentions.rules";
import { memberOptions, shopOptions } from "./options.rules";

const SHORTEST_QUERY = 2;

const none = () => [];

/** Searches members and shops. If one search fails, the other's results still show. */
async function search(query: string) {
  const [members, shops] = await Promise.all([
    searchUsers(query).then(memberOptions, none),
    listShops({ q: query, limit: 5 }).then(({ shops }) => shopOptions(shops), none),
  ]);
  return { members, shops };
}

const NOBODY: Awaited<ReturnType<typeof search>> = { members: [], shops: [] };

/** Suggestions for the mention being typed. */
export function useMentionSearch(active: ActiveMention | null) {
  const query = active && active.query.length >= SHORTEST_QUERY ? active.query : "";
  const start = active?.start;
  const [found, setFound] = useDebouncedQuery(query, async (asked) => ({ ...(await search(asked)), start }), 250);
  // Results stay while the same mention is typed further, but are cleared for another one.
  if (found && found.question !== query && (!query || found.value.start !== start)) setFound(undefined);
  const { members, shops } = (query && found?.value) || NOBODY;
  return {
    members,
    shops,
    searching: query !== "" && found?.question !== query,
    clear: () => setFound({ question: query, value: { ...NOBODY, start } }),
  };
}
