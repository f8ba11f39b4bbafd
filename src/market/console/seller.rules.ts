import { type Raw, record, text } from "@/lib/read";
import type { MarketListing } from "../listings.rules";
import { orderStatusLabel } from "../orders/orders.rules";

export type SellerOffer = NonNullable<ReturnType<typeof readOffer>>;
export type SellerSale = NonNullable<ReturnType<typeof readSale>>;

const amountOf = (value: unknown) => Number(value) || 0;

export function readOffer(raw: Raw) {
  const id = raw.id || raw.offerId;
  if (!id) return null;
  const buyer = record(raw.buyer);
  return {
    id: String(id),
    itemId: raw.itemId,
    itemTitle: text(raw.itemTitle ?? record(raw.item).title),
    offerAmount: amountOf(raw.offerAmount ?? raw.amount),
    status: text(raw.status) || "pending",
    buyerName: text(raw.buyerName ?? buyer.displayName),
    buyerUsername: text(raw.buyerUsername ?? buyer.username),
    createdAt: raw.createdAt,
  };
}

export function readSale(raw: Raw) {
  const id = raw.id || raw.transactionId;
  if (!id) return null;
  const buyer = record(raw.buyer);
  return {
    id: String(id),
    itemId: raw.itemId,
    itemTitle: text(raw.itemTitle ?? record(raw.item).title),
    buyerName: text(raw.buyerName ?? buyer.displayName ?? buyer.username),
    amount: amountOf(raw.amount ?? raw.total),
    sellerPayout: amountOf(raw.sellerPayout ?? raw.payout) || undefined,
    status: text(raw.status) || "paid",
    trackingNumber: text(raw.trackingNumber),
    createdAt: raw.createdAt,
  };
}

export const isPaused = ({ status }: MarketListing) => status === "draft" || status === "pending";

const OFFER_LINES = new Map([
  ["accepted", "Accepted ✓"],
  ["rejected", "Declined"],
  ["countered", "Countered — waiting on the buyer"],
]);

export const offerLine = ({ status }: SellerOffer) => OFFER_LINES.get(status) ?? status;

/** Only pending sales can be marked as shipped: cancelled or refunded ones must not be sent. */
export function saleState({ status, trackingNumber }: SellerSale) {
  const word = status.toLowerCase();
  if (word === "delivered")
    return { kind: "delivered", line: "Delivered — held until the dispute window closes" } as const;
  if (word === "shipped")
    return { kind: "shipped", line: trackingNumber ? `Shipped · ${trackingNumber}` : "Shipped" } as const;
  if (["paid", "processing", "pending"].includes(word))
    return { kind: "waiting", line: "Waiting on you to ship" } as const;
  return { kind: "ended", line: orderStatusLabel(status) } as const;
}
