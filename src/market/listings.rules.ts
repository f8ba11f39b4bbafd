import { goneAuthorName } from "@/identity/standing.rules";
import { type Raw, record, text } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import { optimizerUrl } from "@/ui/pictures/imageUrl.rules";

/** Something for sale as the marketplace has it: anything but the id may be missing. */
export type MarketListing = Raw & {
  id: string;
  title?: string | null;
  description?: string | null;
  condition?: string | null;
  category?: string | null;
  /** "part", "software" or "vehicle"; a part when absent. */
  type?: string;
  price?: number | string | null;
};

export function listingImage({ images }: Raw) {
  const [first] = Array.isArray(images) ? images : [];
  const { url, publicUrl, imageUrl } = record(first);
  return optimizerUrl(text(first) || text(url) || text(publicUrl) || text(imageUrl), 640);
}

export function listingPrice({ price }: Raw) {
  if (price === undefined || price === null || price === "") return "Ask";
  const amount = Number.parseFloat(String(price));
  return Number.isFinite(amount) ? `$${groupDigits(amount)}` : String(price);
}

const firstText = (...values: unknown[]) => values.map((value) => text(value)).find((value) => value !== "");

export const listingSellerGone = ({ sellerInfo }: Raw) => goneAuthorName(record(sellerInfo)) !== null;

export function listingSellerName({ sellerInfo, seller }: Raw) {
  const [info, other] = [record(sellerInfo), record(seller)];
  const name = firstText(info.displayName, info.username, other.displayName, other.username);
  return goneAuthorName(info) ?? name ?? "Member";
}

export function listingSellerAvatar(listing: Raw) {
  if (listingSellerGone(listing)) return null;
  return firstText(record(listing.sellerInfo).avatar, record(listing.seller).avatar) ?? null;
}

export const listingSellerVerified = (listing: Raw) =>
  !listingSellerGone(listing) &&
  (record(listing.sellerInfo).verified === true || record(listing.seller).verified === true);

/** Where something is sold, as far as the seller says. */
export function listingPlace({ location }: Raw) {
  const { city, province } = record(location);
  return text(location) || [text(city), text(province)].filter(Boolean).join(", ");
}

export const LISTING_UNAVAILABLE_WORDS = "This listing isn't available.";
export const LISTING_UNAVAILABLE_DETAIL = "It may have sold or been taken down.";

export const listingGoneCopy = (code?: string | null) =>
  code === "NOT_FOR_SALE"
    ? { title: "This car is no longer for sale", body: "The seller has sold it or taken the listing down." }
    : { title: LISTING_UNAVAILABLE_WORDS, body: LISTING_UNAVAILABLE_DETAIL };
