import { track, trackOnce } from "@/identity/analytics/analytics";
import { commerceKind, listingKind, priceBand } from "@/identity/analytics/vocabulary.rules";
import type { MarketOrder } from "@/market/orders/orders.rules";
import { getCachedListing } from "./listings";
import type { MarketPaymentIntent } from "./orders";

export type Lines = readonly { itemId: string; quantity: number }[];

function kindOf(itemId: string) {
  const listing = getCachedListing(itemId);
  return listing ? listingKind(listing) : "unknown";
}

const kindOfAll = (lines: Lines) => commerceKind(lines.map(({ itemId }) => kindOf(itemId)));

export function trackCheckoutStarted(lines: Lines, { breakdown }: MarketPaymentIntent) {
  const item_count = lines.reduce((count, { quantity }) => count + quantity, 0);
  track("checkout_started", { kind: kindOfAll(lines), item_count, cart_value_band: priceBand(breakdown.subtotal) });
}

/** Tracks each order once, or the payment itself when the service returned no orders. */
export function trackPurchase(orders: MarketOrder[], paymentIntentId: string, lines: Lines = [], total?: unknown) {
  const completed = (order_id: string, kind: ReturnType<typeof kindOfAll>, amount: unknown) =>
    trackOnce(order_id, "purchase_completed", { order_id, kind, value_band: priceBand(amount) });
  if (!orders.length) completed(paymentIntentId, kindOfAll(lines), total);
  for (const { transactionId, itemId, totalAmount } of orders) {
    if (transactionId) completed(transactionId, itemId ? kindOf(itemId) : kindOfAll(lines), totalAmount);
  }
}
