// The member's last searches, newest first. They are stored on the device and cleared when the account changes.
import { parseJson, texts } from "@/lib/read";
import { serialQueue } from "@/lib/serialQueue";
import { cutText } from "@/lib/text";
import { read, remove, write } from "@/platform/secureStore";
import { isSearchable, MAX_QUERY_LENGTH } from "./search.rules";

const KEY = "zv.search.recent.v1";
const MAX_RECENT_SEARCHES = 8;

const dropRecent = (recents: string[], search: string) =>
  recents.filter((recent) => recent.toLowerCase() !== search.trim().toLowerCase());

function pushRecent(recents: string[], typed: string) {
  const search = cutText(typed.trim(), MAX_QUERY_LENGTH);
  return isSearchable(search) ? [search, ...dropRecent(recents, search)].slice(0, MAX_RECENT_SEARCHES) : recents;
}

const stored = async () => texts(parseJson(await read(KEY).catch(() => null))).slice(0, MAX_RECENT_SEARCHES);

/** Errors are ignored: the store then keeps its previous content. */
async function store(recents: string[]) {
  await (recents.length > 0 ? write(KEY, JSON.stringify(recents)) : remove(KEY)).catch(() => {});
  return recents;
}

// Run one at a time. Otherwise a search being stored could reappear after the list was cleared.
const inTurn = serialQueue();

export const getRecentSearches = () => inTurn(stored);
export const rememberSearch = (typed: string) => inTurn(async () => store(pushRecent(await stored(), typed)));
export const forgetSearch = (search: string) => inTurn(async () => store(dropRecent(await stored(), search)));
export const clearRecentSearches = () => inTurn(() => store([]));
