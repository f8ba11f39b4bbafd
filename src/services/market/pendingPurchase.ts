// A card is charged by the provider, and the order is made by a second request. Between the two the connection can
// drop or the app can close, so the intent is written down first and finished from there.
import { activeSub } from "@/identity/auth";
import { SENDING_MS, withDeadline, withTimeout } from "@/lib/deadline";
import { isOwnRefusal, ServiceError } from "@/lib/errors";
import { parseJson, record, text } from "@/lib/read";
import type { MarketOrder } from "@/market/orders/orders.rules";
import type { Confirmation } from "@/platform/paymentProps";
import { read, remove, write } from "@/platform/secureStore";
import { clearCart, removeFromCart } from "./cart";
import { confirmPurchase } from "./orders";
import { type Lines, trackPurchase } from "./purchaseEvents";

export type PendingPurchase = { paymentIntentId: string; fromCart: boolean };
/** With what checkout knows of the goods, for a service that names no orders. */
type Purchase = PendingPurchase & { lines?: Lines; total?: unknown };
type FinishedPurchase = PendingPurchase & { orders: MarketOrder[] };

/** How long a charge may go unanswered until the service alone is asked how it ended. */
const CHARGE_MS = 60_000;

const keyOf = (sub: string | null | undefined) => `zv.pendingPurchase.${sub}.v1`;

const store = (key: string, { paymentIntentId, fromCart }: PendingPurchase, charged?: boolean) =>
  write(key, JSON.stringify({ paymentIntentId, fromCart, charged })).catch(() => {});
const forget = (key: string) => remove(key).catch(() => {});

const confirm = ({ paymentIntentId }: PendingPurchase) =>
  withDeadline(SENDING_MS, (signal) => confirmPurchase(paymentIntentId, signal));

/** Fails while the goods are still in the cart. The purchase stays stored then: a new one would charge for them again. */
async function close(key: string, { fromCart }: PendingPurchase, emptyCart: () => Promise<unknown>) {
  if (key !== keyOf(activeSub())) return; // the cart is another member's now
  if (fromCart) {
    await withTimeout(SENDING_MS, emptyCart()).catch((error) => {
      if (!isOwnRefusal(error)) throw error;
    });
  }
  await forget(key);
}

/** A cart that can't be cleared now is cleared before the next payment: the orders are made all the same. */
async function ordered(key: string, purchase: Purchase, orders: MarketOrder[]) {
  trackPurchase(orders, purchase.paymentIntentId, purchase.lines, purchase.total);
  await close(key, purchase, clearCart).catch(() => {});
  return orders;
}

/**
 * Whether the service has looked at the intent and makes no orders of it: it isn't paid, or was refunded. A 403 may come
 * from a proxy on the way.
 */
export const endsPurchase = (error: unknown) => isOwnRefusal(error) && record(error).status !== 403;

/** Makes the orders of a paid intent. It may be repeated, unless the failure `endsPurchase`. */
export async function finishPurchase(purchase: Purchase) {
  const key = keyOf(activeSub());
  const orders = await confirm(purchase).catch(async (error) => {
    if (endsPurchase(error)) await forget(key);
    throw error;
  });
  return ordered(key, purchase, orders);
}

/** The payments that are under way, by their key in the secure store. */
const running = new Map<string, Promise<FinishedPurchase | null>>();

async function chargeAndFinish(purchase: Purchase, charge: () => Promise<Confirmation>, onCharged: () => void) {
  const key = keyOf(activeSub());
  await store(key, purchase);
  const { error } = await charge();
  if (!error) {
    onCharged();
    await store(key, purchase, true);
    return finishPurchase(purchase);
  }
  // The charge may have succeeded, now or at an earlier try, with only the provider's response lost. Orders prove it.
  const orders = await confirm(purchase).catch(() => []);
  if (orders.length) return ordered(key, purchase, orders);
  if (error.type === "card_error" || error.code === "Canceled") await forget(key);
  throw new ServiceError(error.message || "Card was declined.");
}

/** Charges the card, then makes the orders. After `onCharged`, a failure must be followed by `finishPurchase` alone. */
export function payForPurchase(purchase: Purchase, charge: () => Promise<Confirmation>, onCharged: () => void) {
  const key = keyOf(activeSub());
  const payment = chargeAndFinish(purchase, charge, onCharged);
  const ended = withTimeout(CHARGE_MS, payment).then(
    (orders) => ({ ...purchase, orders }),
    () => null,
  );
  running.set(key, ended);
  void ended.then(() => running.get(key) === ended && running.delete(key));
  return payment;
}

/** By now the cart may hold more than was bought. */
const takeOut = (orders: MarketOrder[]) =>
  orders.every(({ itemId }) => itemId)
    ? Promise.all(orders.map(({ itemId }) => removeFromCart(String(itemId))))
    : clearCart();

/**
 * Finishes the active account's purchase that was left half done; null when there is none, or it was never paid. Fails
 * while that can't be told: no new payment may begin then.
 */
export async function finishPendingPurchase(): Promise<FinishedPurchase | null> {
  const key = keyOf(activeSub());
  // A slow charge outlives its screen. Until it has ended, the service would call its intent unpaid.
  const finished = await running.get(key);
  if (finished) return finished;
  const stored = record(parseJson(await read(key).catch(() => null)));
  if (!text(stored.paymentIntentId)) return null;
  const purchase = { paymentIntentId: text(stored.paymentIntentId), fromCart: stored.fromCart === true };
  const orders = await confirm(purchase).catch((error) => {
    if (!endsPurchase(error)) throw error;
    return null;
  });
  // Some services answer for an unpaid intent as well, with a success that has no orders.
  if (!orders || !(orders.length || stored.charged)) {
    await forget(key);
    return null;
  }
  await close(key, purchase, () => takeOut(orders));
  trackPurchase(orders, purchase.paymentIntentId);
  return { ...purchase, orders };
}
