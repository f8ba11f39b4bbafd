// A card is charged by the provider, and the order is made by a second request. Between the two the connection can
// drop or the app can close, so the intent is written down first and finished from there.
import { activeSub } from "@/identity/auth";
import { type ActionSignal, SENDING_MS, withDeadline, withTimeout } from "@/lib/deadline";
import { retryMayHelp, ServiceError } from "@/lib/errors";
import { parseJson, record, text } from "@/lib/read";
import type { MarketOrder } from "@/market/orders/orders.rules";
import type { Confirmation } from "@/platform/paymentProps";
import { read, remove, write } from "@/platform/secureStore";
import { asThisMember } from "../request";
import { clearCart, removeFromCart } from "./cart";
import { confirmPurchase } from "./orders";
import { type Lines, trackPurchase } from "./purchaseEvents";

export type PendingPurchase = { paymentIntentId: string; fromCart: boolean };
/** `lines` and `total` are what checkout knows of the goods, for analytics when the service returns no orders. */
type Purchase = PendingPurchase & { lines?: Lines; total?: unknown };
type FinishedPurchase = PendingPurchase & { orders: MarketOrder[] };

/** How long to wait for the card provider. After that, only the service is asked whether the charge succeeded. */
const CHARGE_MS = 60_000;

const keyOf = (sub: string | null | undefined) => `zv.pendingPurchase.${sub}.v1`;

const store = (key: string, { paymentIntentId, fromCart }: PendingPurchase, charged?: boolean) =>
  write(key, JSON.stringify({ paymentIntentId, fromCart, charged })).catch(() => {});
const forget = (key: string) => remove(key).catch(() => {});

/** The member who pays: where their purchase is stored, and a signal for requests that only they may send. */
type Buyer = { key: string; signal: ActionSignal };
const activeBuyer = (): Buyer => ({ key: keyOf(activeSub()), signal: asThisMember() });

const confirm = ({ paymentIntentId }: PendingPurchase, buyer: Buyer) =>
  withDeadline(SENDING_MS, (signal) => confirmPurchase(paymentIntentId, signal), buyer.signal);

/**
 * Throws while the goods are still in the cart. The purchase then stays stored, since a new one would charge for them
 * again.
 */
async function close(key: string, { fromCart }: PendingPurchase, emptyCart: () => Promise<unknown>) {
  if (key !== keyOf(activeSub())) return; // another account is active, with a cart of its own
  if (fromCart) {
    await withTimeout(SENDING_MS, emptyCart()).catch((error) => {
      // What the cart refuses to remove isn't in it.
      if (retryMayHelp(error) || record(error).status === 401) throw error;
    });
  }
  await forget(key);
}

/** The orders exist even if the cart can't be cleared now: it is cleared before the next payment. */
async function ordered(key: string, purchase: Purchase, orders: MarketOrder[]) {
  trackPurchase(orders, purchase.paymentIntentId, purchase.lines, purchase.total);
  await close(key, purchase, clearCart).catch(() => {});
  return orders;
}

/**
 * Whether the service has looked at the intent and won't make orders from it, since it isn't paid or was refunded. A
 * 403 or 404 doesn't count: it may come from a proxy.
 */
export const endsPurchase = (error: unknown) =>
  !retryMayHelp(error) && error instanceof ServiceError && ![401, 403, 404].includes(error.status ?? 0);

/** Makes the orders of a paid intent. It may be retried, unless its error satisfies `endsPurchase`. */
export async function finishPurchase(purchase: Purchase, buyer = activeBuyer()) {
  const orders = await confirm(purchase, buyer).catch(async (error) => {
    if (endsPurchase(error)) await forget(buyer.key);
    throw error;
  });
  return ordered(buyer.key, purchase, orders);
}

/** The running payments, by their key in the secure store. */
const running = new Map<string, Promise<FinishedPurchase | null>>();

async function chargeAndFinish(
  purchase: Purchase,
  charge: () => Promise<Confirmation>,
  onCharged: () => void,
  buyer: Buyer,
) {
  const { key } = buyer;
  await store(key, purchase);
  const { error } = await charge();
  if (!error) {
    onCharged();
    await store(key, purchase, true);
    return finishPurchase(purchase, buyer);
  }
  // The charge may have succeeded, now or at an earlier try, with only the provider's response lost. Orders prove it.
  const orders = await confirm(purchase, buyer).catch(() => []);
  if (orders.length) return ordered(key, purchase, orders);
  if (error.type === "card_error" || error.code === "Canceled") await forget(key);
  throw new ServiceError(error.message || "Card was declined.");
}

/**
 * Charges the card, then makes the orders. Once `onCharged` was called, a failure may only be retried with
 * `finishPurchase`.
 */
export function payForPurchase(purchase: Purchase, charge: () => Promise<Confirmation>, onCharged: () => void) {
  const buyer = activeBuyer();
  const { key } = buyer;
  const payment = chargeAndFinish(purchase, charge, onCharged, buyer);
  const ended = withTimeout(CHARGE_MS, payment).then(
    (orders) => ({ ...purchase, orders }),
    () => null,
  );
  running.set(key, ended);
  void ended.then(() => running.get(key) === ended && running.delete(key));
  return payment;
}

/** Removes only what was bought, if that is known, since items may have been added to the cart since. */
const takeOut = (orders: MarketOrder[]) =>
  orders.length && orders.every(({ itemId }) => itemId)
    ? Promise.all(orders.map(({ itemId }) => removeFromCart(String(itemId))))
    : clearCart();

/**
 * Finishes the active account's interrupted purchase. Null when there is none, or it was never paid. Throws while that
 * can't be determined: no new payment may begin then.
 */
export async function finishPendingPurchase(): Promise<FinishedPurchase | null> {
  const buyer = activeBuyer();
  const { key } = buyer;
  // A slow charge may outlive its screen. Until it has ended, the service would report its intent as unpaid.
  const finished = await running.get(key);
  if (finished) return finished;
  const stored = record(parseJson(await read(key).catch(() => null)));
  if (!text(stored.paymentIntentId)) return null;
  const purchase = { paymentIntentId: text(stored.paymentIntentId), fromCart: stored.fromCart === true };
  const orders = await confirm(purchase, buyer).catch((error) => {
    if (!endsPurchase(error)) throw error;
    return null;
  });
  // Some services respond to an unpaid intent with a success that holds no orders.
  if (!orders || !(orders.length || stored.charged)) {
    await forget(key);
    return null;
  }
  await close(key, purchase, () => takeOut(orders));
  trackPurchase(orders, purchase.paymentIntentId);
  return { ...purchase, orders };
}
