import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { text, trimmed } from "@/lib/read";
import { DISPUTE_REASONS } from "@/market/orders/orders.rules";
import { iso, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { Order, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { personOf } from "../users/people";
import { totalsOf } from "./listings";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const COMMISSION = 0.15;

const holdEndOf = ({ createdAt }: Order) => createdAt + 14 * DAY;
const payoutAtOf = (order: Order) => Math.max(holdEndOf(order), (order.confirmedAt ?? 0) + 7 * DAY);

const isLive = ({ status, dispute }: Order) => status !== "cancelled" && !dispute;
const isReleased = (order: Order) => isLive(order) && Date.now() >= payoutAtOf(order);
const canDispute = (order: Order) => isLive(order) && !isReleased(order);
/** Nobody can have received a parcel that was never sent. */
const canConfirm = (order: Order) =>
  isLive(order) && Boolean(order.shipment || order.pickup) && !order.confirmedAt && Date.now() < holdEndOf(order);

export const showOrder = (order: Order, url: string) => ({
  transactionId: order.id,
  itemId: order.listingId,
  itemSnapshot: { title: order.title, imageUrl: pictureUrl(order.picture, url) },
  totalAmount: totalsOf([order]).total,
  status: order.status,
  createdAt: iso(order.createdAt),
  paidAt: iso(order.createdAt),
  trackingNumber: order.shipment?.trackingNumber,
  carrier: order.shipment?.carrier,
  fundsReleasedAt: isReleased(order) ? iso(payoutAtOf(order)) : undefined,
  buyerConfirmedReceipt: Boolean(order.confirmedAt),
  buyerConfirmedAt: order.confirmedAt && iso(order.confirmedAt),
});

/** The member's orders as buyer or as seller, newest first. */
const ordersOf = ({ orders }: World, c: Context, side: "buyerId" | "sellerId") =>
  orders.filter((order) => order[side] === c.get("memberId")).sort((a, b) => b.createdAt - a.createdAt);

const orderOf = (world: World, c: Context, side: "buyerId" | "sellerId", wanted: unknown = c.req.param("id")) =>
  ordersOf(world, c, side).find(({ id }) => id === wanted);

const gone = (c: Context) => refuse(c, 404, "NO_ORDER", "There is no such order.");

function tellSeller(world: World, { sellerId, buyerId, title: message }: Order, title: string) {
  notify(world, sellerId, { type: "sale", title, message, actionUrl: "/my-marketplace", actorId: buyerId });
}

export const buyerOrders = (world: World) =>
  new Hono()
    .basePath("/customer")
    .get("/orders", membersOnly(world), (c) =>
      c.json({ success: true, orders: ordersOf(world, c, "buyerId").map((order) => showOrder(order, c.req.url)) }),
    )
    .get("/orders/:id", membersOnly(world), (c) => {
      const order = orderOf(world, c, "buyerId");
      return order ? c.json({ success: true, order: showOrder(order, c.req.url) }) : gone(c);
    })
    .post("/orders/:id/confirm-receipt", membersOnly(world), (c) => {
      const order = orderOf(world, c, "buyerId");
      if (!order) return gone(c);
      if (!canConfirm(order)) return refuse(c, 409, "BAD_STATUS", "This order can't be confirmed now.");
      Object.assign(order, { status: "delivered", confirmedAt: Date.now() });
      tellSeller(world, order, "The buyer confirmed receipt");
      return c.json({ success: true });
    })
    .post("/disputes", membersOnly(world), async (c) => {
      const { transactionId, reason, description } = await readJson(c);
      const order = orderOf(world, c, "buyerId", text(transactionId));
      if (!order) return gone(c);
      if (!canDispute(order)) return refuse(c, 409, "TOO_LATE", "A dispute can no longer be opened for this order.");
      if (!DISPUTE_REASONS.some(({ value }) => value === reason) || !trimmed(description))
        return refuse(c, 400, "BAD_REQUEST", "Say what went wrong.");
      order.dispute = { id: randomUUID(), reason: text(reason), words: trimmed(description) };
      tellSeller(world, order, "The buyer opened a dispute");
      return c.json({ success: true, disputeId: order.dispute.id });
    });

export const escrow = (world: World) =>
  new Hono().get("/status/:id", membersOnly(world), (c) => {
    const order = orderOf(world, c, "buyerId");
    if (!order) return gone(c);
    const payoutAt = iso(payoutAtOf(order));
    const escrowStatus = {
      currentPhase: isReleased(order) ? "completed" : order.dispute ? "disputed" : "held",
      timeline: {
        week2End: iso(holdEndOf(order)),
        payoutAt,
        fundsReleasedAt: isReleased(order) ? payoutAt : undefined,
      },
      buyerConfirmed: Boolean(order.confirmedAt),
      canConfirmReceipt: canConfirm(order),
      canOpenDispute: canDispute(order),
    };
    return c.json({ success: true, escrowStatus });
  });

/** There is no carrier here, so every parcel gets these tracking events, in hours after it was shipped. */
const SCANS = [
  { after: 0, description: "Label created", city: "Vancouver", state: "BC" },
  { after: 6, description: "Picked up", city: "Vancouver", state: "BC" },
  { after: 40, description: "In transit", city: "Winnipeg", state: "MB" },
  { after: 84, description: "Out for delivery", city: "Toronto", state: "ON" },
];

export const tracking = (world: World) =>
  new Hono().get("/tracking/:id", membersOnly(world), (c) => {
    const order = orderOf(world, c, "buyerId");
    if (!order) return gone(c);
    if (!order.shipment) return c.json({ success: true, shipped: false });
    const { shippedAt, ...shipment } = order.shipment;
    const events = SCANS.filter(({ after }) => shippedAt + after * HOUR <= Date.now())
      .map(({ after, ...scan }) => ({ ...scan, at: iso(shippedAt + after * HOUR) }))
      .reverse();
    const estimatedDelivery = order.status === "shipped" ? iso(shippedAt + 4 * DAY) : null;
    return c.json({ success: true, shipped: true, ...shipment, status: order.status, estimatedDelivery, events });
  });

export const sales = (world: World) =>
  new Hono()
    .get("/my-sales", membersOnly(world), (c) => {
      const transactions = ordersOf(world, c, "sellerId").map((order) => ({
        id: order.id,
        itemId: order.listingId,
        itemTitle: order.title,
        buyerName: personOf(world, order.buyerId, c.req.url).displayName,
        amount: order.goods / 100,
        sellerPayout: (Math.round(order.goods * (1 - COMMISSION)) + order.shipping) / 100,
        status: order.status,
        trackingNumber: order.shipment?.trackingNumber,
        createdAt: iso(order.createdAt),
      }));
      return c.json({ success: true, data: { transactions } });
    })
    .put("/transactions/:id/status", membersOnly(world), async (c) => {
      const order = orderOf(world, c, "sellerId");
      if (!order) return gone(c);
      const body = await readJson(c);
      const trackingNumber = trimmed(body.trackingNumber);
      if (body.status !== "shipped" || !trackingNumber || order.status !== "paid")
        return refuse(c, 409, "BAD_STATUS", "This order can't be marked as shipped.");
      Object.assign(order, { status: "shipped", shipment: { trackingNumber, shippedAt: Date.now() } });
      const notice = {
        type: "order_shipped",
        title: "Your order has shipped",
        message: order.title,
        actionUrl: "/orders",
      };
      notify(world, order.buyerId, { ...notice, actorId: order.sellerId });
      return c.json({ success: true });
    });
