import type { Context } from "hono";
import { iso, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Listing, PricedLine, World } from "../../world/world";
import { areApart, shownHome } from "../rights";
import { findMember, goneAs, personOf } from "../users/people";

export const findListing = (world: World, id: unknown) => world.listings.find((listing) => listing.id === id);

export const isForSale = (listing: Listing | undefined): listing is Listing => listing?.status === "active";

/** Marks a listing as sold, and declines its open offers, also those that wait for the buyer's reply to a counter. */
export function markSold(world: World, listing: Listing) {
  listing.status = "sold";
  for (const offer of world.offers)
    if (offer.listingId === listing.id && ["pending", "countered"].includes(offer.status)) offer.status = "rejected";
}

export function hasSeller(world: World, { sellerId }: Listing) {
  const seller = findMember(world, sellerId);
  return seller !== undefined && !goneAs(world, seller);
}

/** A listing's photos, without those whose upload hasn't arrived yet. */
export const picturesOf = ({ uploads }: World, { pictures }: Listing) =>
  pictures.filter((picture) => !uploads.some(({ id, received }) => !received && picture.endsWith(id)));

export function showListing(world: World, listing: Listing, url: string) {
  const { id, title, words, category, condition, price, type = "part", sellerId, shippingCost: cost } = listing;
  const { city, region } = listing.place ?? shownHome(findMember(world, sellerId)) ?? {};
  return {
    id,
    title,
    description: words,
    category,
    condition,
    price,
    type,
    status: listing.status,
    quantity: listing.quantity,
    catalogPartId: listing.catalogPartId,
    images: picturesOf(world, listing).map((picture) => ({ url: pictureUrl(picture, url) })),
    location: { city, province: region, state: region },
    shipping: { available: cost !== undefined, freeShipping: cost === 0, localPickupOnly: cost === undefined, cost },
    userId: sellerId,
    sellerId,
    sellerInfo: personOf(world, sellerId, url),
    createdAt: iso(listing.createdAt),
  };
}

export type Problem = { status: 400 | 404 | 409; code: string; words: string };

export const refuseWith = (c: Context, { status, code, words }: Problem) => refuse(c, status, code, words);

/** Why this member can't make an offer on the listing; null when they can. */
export function tradeProblem(world: World, listing: Listing | undefined, buyerId: string): Problem | null {
  if (!isForSale(listing)) return { status: 404, code: "LISTING_UNAVAILABLE", words: "This listing isn't available." };
  const seller = findMember(world, listing.sellerId);
  const buyer = findMember(world, buyerId);
  if (!hasSeller(world, listing) || (seller && buyer && areApart(seller, buyer)))
    return { status: 409, code: "SELLER_UNAVAILABLE", words: "This seller is no longer available." };
  return listing.sellerId === buyerId ? { status: 400, code: "OWN_LISTING", words: "That's your own listing." } : null;
}

/** In dollars: the offer that the seller accepted from this buyer, else the asking price. */
export function priceFor({ offers }: World, { id, price }: Listing, buyerId: string) {
  const deal = offers.find(
    (offer) => offer.listingId === id && offer.buyerId === buyerId && offer.status === "accepted",
  );
  return deal?.amount ?? price;
}

/** Why this member can't buy this quantity; null when they can. */
export function buyProblem(
  world: World,
  listing: Listing | undefined,
  buyerId: string,
  quantity: unknown,
): Problem | null {
  const problem = tradeProblem(world, listing, buyerId);
  if (problem || !listing) return problem;
  if (typeof quantity !== "number" || !Number.isInteger(quantity) || quantity < 1)
    return { status: 400, code: "BAD_QUANTITY", words: "Pick a quantity." };
  if (quantity > listing.quantity)
    return { status: 409, code: "OUT_OF_STOCK", words: `Only ${listing.quantity} in stock` };
  if (priceFor(world, listing, buyerId) === undefined)
    return { status: 400, code: "NO_PRICE", words: "This listing has no price. Make an offer first." };
  return null;
}

export const cents = (dollars: number) => Math.round(dollars * 100);

/** Simplified taxes: Ontario's, the federal one for the rest of Canada, and none abroad. */
function taxRate({ country, state }: { country?: unknown; state?: unknown }) {
  if (!/^(ca|canada|)$/i.test(String(country ?? "").trim())) return 0;
  return /^(on|ontario|)$/i.test(String(state ?? "").trim()) ? 0.13 : 0.05;
}

export type Wanted = { listing: Listing; quantity: number; ships: boolean };

/**
 * Prices the lines. A seller charges shipping once, at the highest cost among their lines, and that line carries it.
 */
export function priceLines(
  world: World,
  buyerId: string,
  wanted: Wanted[],
  to: Parameters<typeof taxRate>[0],
): PricedLine[] {
  const costOf = ({ listing, ships }: Wanted) => (ships ? cents(listing.shippingCost ?? 0) : 0);
  const dearestFirst = [...wanted].sort((a, b) => costOf(b) - costOf(a));
  return wanted.map((line) => {
    const { listing, quantity, ships } = line;
    const goods = cents(priceFor(world, listing, buyerId) ?? 0) * quantity;
    const shipping =
      dearestFirst.find((other) => other.listing.sellerId === listing.sellerId) === line ? costOf(line) : 0;
    const tax = Math.round((goods + shipping) * taxRate(to));
    return { listingId: listing.id, quantity, goods, shipping, tax, pickup: !ships };
  });
}

/** The totals in dollars. */
export function totalsOf(lines: PricedLine[]) {
  const sum = (part: "goods" | "shipping" | "tax") => lines.reduce((total, line) => total + line[part], 0);
  const goods = sum("goods");
  const shipping = sum("shipping");
  const tax = sum("tax");
  return { subtotal: goods / 100, shipping: shipping / 100, tax: tax / 100, total: (goods + shipping + tax) / 100 };
}
