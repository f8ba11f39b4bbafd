import type { FeedItem } from "@/feed/feed.rules";
import { memberCache } from "@/lib/memberCache";

/** The posts that cards have shown, so that a post's page can render at once while it loads. */
const posts = memberCache<FeedItem>();

export const cachePost = (item: FeedItem) => void posts.set(item.id, item);
export const getCachedPost = (id: string) => posts.get(id);
