import type { FeedItem } from "@/feed/feed.rules";

/** What a member has blocked (member ids), saved and hidden (flag keys). */
export type ContentFlags = {
  blocked: ReadonlySet<string>;
  saved: ReadonlySet<string>;
  hidden: ReadonlySet<string>;
};

const NONE: ReadonlySet<string> = new Set();
export const EMPTY_FLAGS: ContentFlags = { blocked: NONE, saved: NONE, hidden: NONE };

export const flagKey = (contentType: string, contentId: string) => `${contentType}:${contentId}`;

const SHOP = flagKey("service", "");

/** Following a shop is saving it. */
export const followedShopIds = ({ saved }: ContentFlags) =>
  [...saved].filter((key) => key.startsWith(SHOP) && key !== SHOP).map((key) => key.slice(SHOP.length));

export function isVisible({ blocked, hidden }: ContentFlags, item: FeedItem, typeOf: (item: FeedItem) => string) {
  const by = item.author?.id;
  return !(by && blocked.has(by)) && !hidden.has(flagKey(typeOf(item), item.id));
}
