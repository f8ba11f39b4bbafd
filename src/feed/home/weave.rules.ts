import type { MarketListing } from "@/market/listings.rules";
import { isHostMeetItem, isHostMeetKind } from "@/meets/cards/hostMeet.rules";
import { isMeetRecapItem, MEET_RECAP_CONTENT_TYPE } from "@/meets/recaps/recaps.rules";
import { type ContentFlags, flagKey, isVisible } from "@/services/feed/flags.rules";
import { isShopPost, shopPostHiddenByBlock } from "@/shops/posts/shopPosts.rules";
import type { ServiceProvider } from "@/shops/shops.rules";
import { isSpottingItem } from "@/spots/spotting/spotting.rules";
import type { FEED_TABS } from "@/ui/touch/pager.rules";
import { isGarageFeedItem, isGarageKind } from "../cards/garage/garageCars.rules";
import {
  goingHiddenBy,
  isMeetCardKind,
  isMeetGoingItem,
  isNearbyMeetItem,
  MEET_GOING_KIND,
} from "../cards/meets/meetItems.rules";
import { interactionType } from "../cards/postKinds.rules";
import type { FeedItem } from "../feed.rules";

/** A row of a Home page; `key` is unique in the page. */
export type FeedRow =
  | { key: string; kind: "post"; post: FeedItem }
  | { key: string; kind: "shop"; shop: ServiceProvider }
  | { key: string; kind: "listing"; listing: MarketListing };

export type FeedTab = (typeof FEED_TABS)[number];

/** Whether the viewer may see an item, and it has the fields that its card needs. */
export function showable(flags: ContentFlags, item: FeedItem) {
  const { contentType } = item;
  if (contentType === MEET_GOING_KIND) {
    // This item is about the members who attend, so a blocked author doesn't hide it.
    return (
      isMeetGoingItem(item) && !goingHiddenBy(item, flags.blocked) && !flags.hidden.has(flagKey(contentType, item.id))
    );
  }
  if (isMeetCardKind(contentType) && !isNearbyMeetItem(item)) return false;
  if (!isVisible(flags, item, interactionType)) return false;
  if (isGarageKind(item)) return isGarageFeedItem(item);
  if (isHostMeetKind(item)) return isHostMeetItem(item);
  if (isShopPost(item)) return !shopPostHiddenByBlock(item, flags.blocked);
  if (contentType === MEET_RECAP_CONTENT_TYPE) return isMeetRecapItem(item);
  return contentType !== "spotting" || isSpottingItem(item);
}

const postRow = (post: FeedItem): FeedRow => ({ key: `post-${post.id}`, kind: "post", post });
const shopRow = (shop: ServiceProvider): FeedRow => ({ key: `shop-${shop.id}`, kind: "shop", shop });
const listingRow = (listing: MarketListing): FeedRow => ({ key: `listing-${listing.id}`, kind: "listing", listing });

const SHOP_EVERY = 3;
const LISTING_EVERY = 5;
const SHOPS_ALONE = 3;
const LISTINGS_ALONE = 4;

/**
 * Inserts a shop after every third post and a listing after every fifth. Shops load late, so none is inserted above the
 * first `read` posts: that would move the content being read.
 */
export function weave(
  posts: readonly FeedItem[],
  shops: readonly ServiceProvider[],
  listings: readonly MarketListing[],
  read = 0,
): FeedRow[] {
  if (posts.length === 0) {
    return [...shops.slice(0, SHOPS_ALONE).map(shopRow), ...listings.slice(0, LISTINGS_ALONE).map(listingRow)];
  }
  const after = <T>(count: number, every: number, all: readonly T[], skipped = 0) => {
    const due = all[count / every - 1 - skipped];
    return due ? [due] : [];
  };
  const passed = Math.max(0, Math.ceil(read / SHOP_EVERY) - 1);
  return posts.flatMap((post, n) => [
    postRow(post),
    ...after(n + 1, SHOP_EVERY, shops, passed).map(shopRow),
    ...after(n + 1, LISTING_EVERY, listings).map(listingRow),
  ]);
}

type Held = { items: readonly FeedItem[]; firstPageSize: number };

/** Adds later pages without shops or listings, since inserting those above would move the content being read. */
export function wovenPages(
  { items, firstPageSize }: Held,
  shown: readonly FeedItem[],
  shops: readonly ServiceProvider[],
  listings: readonly MarketListing[],
  lastRead?: string,
) {
  const first = new Set(items.slice(0, firstPageSize).map(({ id }) => id));
  const woven = shown.filter(({ id }) => first.has(id));
  const later = shown.filter(({ id }) => !first.has(id));
  const read = shown.findIndex(({ id }) => id === lastRead) + 1;
  return [...weave(woven, shops, listings, read), ...later.map(postRow)];
}

/** The last post in view, by page. */
export type InView = Partial<Record<FeedTab, string>>;

type Inputs = {
  main: Held & { error: unknown };
  following: Held;
  flags: ContentFlags;
  shops: readonly ServiceProvider[];
  listings: readonly MarketListing[];
  /** The last post in view when the shops were loaded. */
  lastRead?: InView;
  signedIn: boolean;
};

export function pageRows(inputs: Inputs): Record<FeedTab, FeedRow[]> {
  const { main, following, flags, shops, listings, lastRead = {}, signedIn } = inputs;
  const shown = main.items.filter((item) => showable(flags, item));
  const followed = signedIn ? following.items.filter((item) => showable(flags, item)) : [];
  const only = (...types: string[]) => shown.filter(({ contentType = "" }) => types.includes(contentType)).map(postRow);
  return {
    Following: followed.length > 0 ? wovenPages(following, followed, shops, [], lastRead.Following) : [],
    "For You":
      main.error && main.items.length === 0 ? [] : wovenPages(main, shown, shops, listings, lastRead["For You"]),
    Builds: only("build", "journey"),
    Clubs: only("club_post"),
    Shops: shops.map(shopRow),
    Parts: listings.map(listingRow),
  };
}
