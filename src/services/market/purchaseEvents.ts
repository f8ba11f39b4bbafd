import { track, trackOnce } from "@/identity/analytics/analytics";
import { commerceKind, listingKind, priceBand } from "@/identity/analytics/vocabulary.rules";
import type { MarketOrder } from "@/market/orders/orders.rules";
import { getCachedListing } from "./listings";
import type { MarketPaymentIntent } from "./orders";

type Lines = readonly { itemId: string; quantity: number }[];

function kindOf(itemId: string) {
  const listing = getCachedListing(itemId);
  return listing ? listingKind(listing) : "unknown";
}

const kindOfAll = (itemIds: string[]) => commerceKind(itemIds.map(kindOf));

export function trackCheckoutStarted(lines: Lines, { breakdown }: MarketPaymentIntent) {
  const item_count = lines.reduce((count, { quantity }) => count + quantity, 0);
  const kind = kindOfAll(lines.map(({ itemId }) => itemId));
  track("checkout_started", { kind, item_count, cart_value_band: priceBand(breakdown.subtotal) });
}

/** Tracks each order once, or the payment itself when the service returned no orders. */
export function trackPurchase(orders: MarketOrder[], paymentIntentId: string, itemIds: string[] = [], total?: unknown) {
  const completed = (order_id: string, kind: ReturnType<typeof kindOfAll>, amount: unknown) =>
    trackOnce(order_id, "purchase_completed", { order_id, kind, value_band: priceBand(amount) });
  if (!orders.length) completed(paymentIntentId, kindOfAll(itemIds), total);
  for (const { transactionId, itemId, totalAmount } of orders) {
    if (transactionId) completed(transactionId, itemId ? kindOf(itemId) : kindOfAll(itemIds), totalAmount);
  }
}
