import type { FeedItem } from "@/feed/feed.rules";
import { memberCache } from "@/lib/memberCache";

/** What a card showed, so that the post's page can draw at once while it loads. */
const posts = memberCache<FeedItem>();

export const cachePost = (item: FeedItem) => void posts.set(item.id, item);
export const getCachedPost = (id: string) => posts.get(id);
