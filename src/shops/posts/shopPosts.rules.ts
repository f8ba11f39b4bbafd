import { type FeedItem, type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { type Raw, record, text, urlOf } from "@/lib/read";
import { cutText } from "@/lib/text";
import { isSitePath } from "@/lib/trustedUrl";
import { encoded } from "@/lib/url";
import { firstPhotoOf } from "@/ui/photos/photos.rules";

export const isShopPost = (item: Raw | null | undefined) => item?.contentType === "shop_post";

/** The member who posted for the shop. */
export const shopPostOwnerId = ({ actorUserId }: Raw) => text(actorUserId) || null;

/** Whoever blocks that member doesn't see what they post for a shop either. */
export function shopPostHiddenByBlock(post: Raw, blocked: ReadonlySet<string>) {
  const by = shopPostOwnerId(post);
  return by !== null && blocked.has(by);
}

export const shopIdOf = ({ author, shop }: Raw) => text(record(author).id) || text(record(shop).id) || null;

export function shopPostWebPath(post: FeedItem) {
  if (isSitePath(text(post.targetUrl))) return text(post.targetUrl);
  const shop = text(record(post.shop).slug) || shopIdOf(post);
  return shop && `/services/${encoded(shop)}?tab=posts&post=${encoded(post.id)}`;
}

const SAVED_TITLE_MAX = 70;

/** The post in a list of saved things. */
export function shopPostSavedCard(post: Raw) {
  const { content, author } = post;
  const words = text(content).replace(/\s+/g, " ").trim();
  return {
    title: cutText(words, SAVED_TITLE_MAX) || "Shop post",
    sub: `Shop post · ${text(record(author).name) || "Shop"}`,
    image: firstPhotoOf(post),
  };
}

export function shopPostReportTarget(post: FeedItem): ReportTarget {
  const [author, shop] = [record(post.author), record(post.shop)];
  const content = text(post.content) || text(post.description);
  const images = Array.isArray(post.images) ? post.images : [];
  return {
    contentType: "shop_post",
    contentId: post.id,
    contentOwnerId: shopPostOwnerId(post),
    contentOwnerName: text(author.name) || text(shop.name) || "Shop",
    snippet: snippetOf(content),
    contextUrl: shopPostWebPath(post) ?? "",
    snapshot: {
      id: post.id,
      boothId: text(author.boothId) || text(shop.id) || shopIdOf(post),
      actorUserId: shopPostOwnerId(post),
      content,
      images: images.map(urlOf).filter(Boolean),
      createdAt: post.createdAt ?? null,
    },
  };
}
