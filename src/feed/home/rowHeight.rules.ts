import { listingImage } from "@/market/listings.rules";
import { providerImage } from "@/shops/shops.rules";
import { feedCardSlots } from "../cards/cardGeometry.rules";
import { isGarageKind, shownCars } from "../cards/garage/garageCars.rules";
import { isMeetCardKind } from "../cards/meets/meetItems.rules";
import type { FeedItem } from "../feed.rules";
import type { FeedRow } from "./weave.rules";

function photosOf(item: FeedItem) {
  if (isMeetCardKind(item.contentType) || item.contentType === "host_meet") return 1;
  if (isGarageKind(item)) return shownCars(item).filter(({ image }) => image).length;
  return item.images?.length ?? 0;
}

function photosIn(row: FeedRow) {
  if (row.kind === "post") return photosOf(row.post);
  return (row.kind === "shop" ? providerImage(row.shop) : listingImage(row.listing)) ? 1 : 0;
}

/** The estimated height of a row's card, before it is rendered. */
export function rowHeight(row: FeedRow, width: number, textScale = 1) {
  const { border, header, text, media, footer } = feedCardSlots(width, photosIn(row));
  return border + media + (header + text + footer) * textScale;
}
