import { listShops } from "@/services/shopReputation";
import { searchUsers } from "@/services/users/me";
import { useDebouncedQuery } from "@/ui/load/useDebouncedQuery";
import type { ActiveMention } from "./bioMentions.rules";
import { memberOptions, shopOptions } from "./options.rules";

const SHORTEST_QUERY = 2;

const none = () => [];

/** Members and shops; one that can't be searched costs nothing of the other. */
async function search(query: string) {
  const [members, shops] = await Promise.all([
    searchUsers(query).then(memberOptions, none),
    listShops({ q: query, limit: 5 }).then(({ shops }) => shopOptions(shops), none),
  ]);
  return { members, shops };
}

const NOBODY: Awaited<ReturnType<typeof search>> = { members: [], shops: [] };

/** Whom the mention being typed may mean. */
export function useMentionSearch(active: ActiveMention | null) {
  const query = active && active.query.length >= SHORTEST_QUERY ? active.query : "";
  const [found, setFound] = useDebouncedQuery(query, search, 250);
  const { members, shops } = (query && found?.value) || NOBODY;
  return {
    members,
    shops,
    searching: query !== "" && found?.question !== query,
    clear: () => setFound({ question: query, value: NOBODY }),
  };
}
