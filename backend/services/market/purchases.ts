import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { record, records, trimmed } from "@/lib/read";
import { readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Purchase, World } from "../../world/world";
import { beginIntent, findIntent } from "../cards";
import { notify } from "../notifications/notify";
import {
  buyProblem,
  cents,
  findListing,
  markSold,
  picturesOf,
  priceLines,
  refuseWith,
  totalsOf,
  type Wanted,
} from "./listings";
import { showOrder } from "./orders";

/** Turns a paid purchase into its orders, once. If one of its items was sold meanwhile, all of it is refunded. */
function settle(world: World, purchase: Purchase) {
  const { id: purchaseId, buyerId, lines } = purchase;
  if (purchase.status !== "open" || findIntent(world, purchaseId)?.status !== "succeeded") return;
  const [problem] = lines.flatMap(
    ({ listingId, quantity }) => buyProblem(world, findListing(world, listingId), buyerId, quantity) ?? [],
  );
  if (problem) {
    Object.assign(purchase, { status: "refunded", problem });
    notify(world, buyerId, {
      type: "order_refunded",
      title: "Your payment was refunded",
      message: problem.words,
      actionUrl: "/orders",
    });
    return;
  }
  purchase.status = "ordered";
  for (const line of lines) {
    const inCart = world.cartItems.find((item) => item.memberId === buyerId && item.listingId === line.listingId);
    if (inCart) inCart.quantity -= line.quantity;
    const listing = findListing(world, line.listingId);
    if (!listing) continue;
    const { sellerId, title } = listing;
    listing.quantity -= line.quantity;
    if (!listing.quantity) markSold(world, listing);
    const [picture] = picturesOf(world, listing);
    world.orders.push({
      ...line,
      id: randomUUID(),
      purchaseId,
      buyerId,
      sellerId,
      title,
      picture,
      status: "paid",
      createdAt: Date.now(),
    });
    notify(world, sellerId, {
      type: "sale",
      title: "You made a sale",
      message: title,
      actionUrl: "/my-marketplace",
      actorId: buyerId,
    });
  }
  world.cartItems = world.cartItems.filter(({ quantity }) => quantity > 0);
}

/** Cancels the buyer's earlier, unpaid reviews of the same goods: a late charge could pay for them twice. */
function cancelEarlier(world: World, { buyerId, lines }: Purchase) {
  const listingIds = lines.map(({ listingId }) => listingId);
  for (const earlier of world.purchases) {
    const intent = earlier.buyerId === buyerId && findIntent(world, earlier.id);
    if (
      intent &&
      intent.status !== "succeeded" &&
      earlier.lines.some(({ listingId }) => listingIds.includes(listingId))
    )
      intent.status = "canceled";
  }
}

export const purchases = (world: World) =>
  new Hono()
    .basePath("/marketplace")
    .post("/create-payment-intent", membersOnly(world), async (c) => {
      const buyerId = c.var.memberId;
      const body = await readJson(c);
      const wanted: Wanted[] = [];
      for (const { itemId, quantity, deliveryMethod } of records(body.cartItems)) {
        const listing = findListing(world, itemId);
        const problem = buyProblem(world, listing, buyerId, quantity);
        if (problem) return refuseWith(c, problem);
        if (!listing || wanted.some((line) => line.listing === listing))
          return refuse(c, 400, "BAD_REQUEST", "A listing is named twice.");
        const ships = deliveryMethod !== "pickup";
        if (ships && listing.shippingCost === undefined)
          return refuse(c, 400, "PICKUP_ONLY", `${listing.title} is for pickup only.`);
        wanted.push({ listing, quantity: Number(quantity), ships });
      }
      if (!wanted.length) return refuse(c, 400, "BAD_REQUEST", "There is nothing to pay for.");
      const shipTo = wanted.some(({ ships }) => ships) ? record(body.shippingInfo) : undefined;
      if (shipTo && !trimmed(shipTo.address)) return refuse(c, 400, "NO_ADDRESS", "Add the address to ship to.");

      const lines = priceLines(world, buyerId, wanted, shipTo ?? {});
      const breakdown = totalsOf(lines);
      const intent = beginIntent(world, "pi", { amount: cents(breakdown.total), currency: "cad" });
      const purchase: Purchase = { id: intent.id, buyerId, lines, shipTo, status: "open" };
      cancelEarlier(world, purchase);
      world.purchases.push(purchase);
      // Creates the orders as soon as the payment succeeds, since the app may never come back to confirm.
      intent.onSucceeded = () => settle(world, purchase);
      return c.json({ success: true, clientSecret: intent.client_secret, paymentIntentId: intent.id, breakdown });
    })
    .post("/confirm", membersOnly(world), async (c) => {
      const { paymentIntentId } = await readJson(c);
      const purchase = world.purchases.find(({ id, buyerId }) => id === paymentIntentId && buyerId === c.var.memberId);
      if (!purchase) return refuse(c, 404, "NO_PURCHASE", "There is no such payment.");
      settle(world, purchase);
      if (purchase.status === "open") return refuse(c, 402, "NOT_PAID", "That payment hasn't gone through.");
      if (purchase.problem) {
        const { code, words } = purchase.problem;
        return refuse(c, 409, code, `${words.replace(/\.$/, "")}. The payment was refunded.`);
      }
      const made = world.orders.filter(({ purchaseId }) => purchaseId === purchase.id);
      return c.json({ success: true, transactions: made.map((order) => showOrder(order, c.req.url)) });
    });
