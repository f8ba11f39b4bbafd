import { goneAuthorName } from "@/identity/standing.rules";
import { asText, type Raw, record, text, withTexts } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import { optimizerUrl } from "@/ui/pictures/imageUrl.rules";

/** A marketplace listing, as sent: any field but the id may be missing. */
export type MarketListing = Raw & {
  id: string;
  title?: string | null;
  description?: string | null;
  condition?: string | null;
  category?: string | null;
  /** "part", "software" or "vehicle". The default is a part. */
  type?: string;
  /** The default is "active". */
  status?: string | null;
  price?: number | string | null;
};

export const readMarketListing = (raw: Raw) =>
  raw.id ? (withTexts(raw, "description", "condition", "category", "status", "type") as MarketListing) : null;

export function listingImage({ images }: Raw) {
  const [first] = Array.isArray(images) ? images : [];
  const { url, publicUrl, imageUrl } = record(first);
  return optimizerUrl(text(first) || text(url) || text(publicUrl) || text(imageUrl), 640);
}

export function listingPrice({ price }: Raw) {
  const words = asText(price);
  const amount = Number.parseFloat(words);
  return Number.isFinite(amount) ? `$${groupDigits(amount)}` : words || "Ask";
}

const firstText = (...values: unknown[]) => values.map((value) => text(value)).find((value) => value !== "");

export const listingSellerGone = ({ sellerInfo }: Raw) => goneAuthorName(record(sellerInfo)) !== null;

export function listingSellerName({ sellerInfo, seller }: Raw) {
  const info = record(sellerInfo);
  const other = record(seller);
  const name = firstText(info.displayName, info.username, other.displayName, other.username);
  return goneAuthorName(info) ?? name ?? "Member";
}

export function listingSellerAvatar(listing: Raw) {
  if (listingSellerGone(listing)) return null;
  return firstText(record(listing.sellerInfo).avatar, record(listing.seller).avatar) ?? null;
}

export function listingSellerHandle(listing: Raw) {
  if (listingSellerGone(listing)) return null;
  return firstText(record(listing.sellerInfo).username, record(listing.seller).username) ?? null;
}

export const listingSellerId = ({ userId }: Raw) => text(userId) || null;

/** The asking price as a number; null when there is none. */
export function askOf({ price }: Raw) {
  const ask = typeof price === "string" ? Number.parseFloat(price) : price;
  return typeof ask === "number" && Number.isFinite(ask) ? ask : null;
}

export const listingSellerVerified = (listing: Raw) =>
  !listingSellerGone(listing) &&
  (record(listing.sellerInfo).verified === true || record(listing.seller).verified === true);

/** The location of a listing, as far as the seller has given it. */
export function sellerPlace({ location }: Raw) {
  const { city, province } = record(location);
  return text(location) || [text(city), text(province)].filter(Boolean).join(", ");
}

export const SELLER_UNAVAILABLE = "SELLER_UNAVAILABLE";
export const SELLER_UNAVAILABLE_WORDS = "This seller is no longer available.";
export const LISTING_UNAVAILABLE_WORDS = "This listing isn't available.";
export const LISTING_UNAVAILABLE_DETAIL = "It may have sold or been taken down.";

export const listingGoneCopy = (code?: string | null) =>
  code === "NOT_FOR_SALE"
    ? { title: "This car is no longer for sale", body: "The seller has sold it or taken the listing down." }
    : { title: LISTING_UNAVAILABLE_WORDS, body: LISTING_UNAVAILABLE_DETAIL };

export function unavailableWords(status: number, body: unknown, { notFoundIsListing = false } = {}) {
  if (record(body).code === SELLER_UNAVAILABLE) return SELLER_UNAVAILABLE_WORDS;
  return notFoundIsListing && status === 404 ? LISTING_UNAVAILABLE_WORDS : null;
}

export function readMarketItem(status: number, body: unknown) {
  if (status === 404) return { kind: "unavailable" } as const;
  if (status < 200 || status >= 300) throw new Error(`The listing didn't load (HTTP ${status})`);
  const { data, item: named } = record(body);
  const item = readMarketListing(record(data ?? named ?? body));
  if (!item || !text(item.id)) throw new Error("The listing came back in a shape this app can't read");
  return { kind: "found", item } as const;
}
