import { remove } from "@/platform/secureStore";

const KEY = "zv.search.recent.v1";

export function clearRecentSearches() {
  remove(KEY).catch(() => {}); // a locked store keeps what it has
}
