import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { numeric } from "@/lib/read";
import { iso, readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { notify } from "../notifications/notify";
import { personOf } from "../users/people";
import { cents, findListing, isForSale, refuseWith, tradeProblem } from "./listings";

const STATUS_AFTER = [
  ["accept", "accepted"],
  ["reject", "rejected"],
  ["counter", "countered"],
] as const;

export const offers = (world: World) =>
  new Hono()
    .get("/", membersOnly(world), (c) => {
      const received = world.offers.flatMap(({ id, listingId, buyerId, amount, status, createdAt }) => {
        const listing = findListing(world, listingId);
        if (listing?.sellerId !== c.var.memberId) return [];
        const { displayName: buyerName, username: buyerUsername } = personOf(world, buyerId, c.req.url);
        const names = { itemTitle: listing.title, buyerName, buyerUsername };
        return { id, itemId: listingId, offerAmount: amount, status, ...names, createdAt: iso(createdAt) };
      });
      return c.json({
        success: true,
        data: { offers: received.sort((a, b) => b.createdAt.localeCompare(a.createdAt)) },
      });
    })
    .post("/", membersOnly(world), async (c) => {
      const buyerId = c.var.memberId;
      const body = await readJson(c);
      const listing = findListing(world, body.itemId);
      const problem = tradeProblem(world, listing, buyerId);
      if (problem) return refuseWith(c, problem);
      const amount = cents(numeric(body.offerAmount) ?? 0) / 100;
      if (!listing || amount <= 0 || cents(amount) < cents((listing.price ?? 0) * 0.6))
        return refuse(c, 400, "TOO_LOW", "That offer is too low.");
      // A new offer replaces the buyer's open one. Buyers also reply to a counter-offer this way.
      const standing = world.offers.find((offer) => offer.listingId === listing.id && offer.buyerId === buyerId);
      world.offers = world.offers.filter((offer) => offer !== standing);
      world.offers.push({
        id: randomUUID(),
        listingId: listing.id,
        buyerId,
        amount,
        status: "pending",
        createdAt: Date.now(),
      });
      notify(world, listing.sellerId, {
        type: "offer_received",
        title: "New offer",
        message: `$${amount} for ${listing.title}`,
        actionUrl: "/marketplace/offers",
        actorId: buyerId,
      });
      return c.json({ success: true, wasUpdated: standing !== undefined });
    })
    .post("/respond", membersOnly(world), async (c) => {
      const { offerId, action, counterAmount } = await readJson(c);
      const offer = world.offers.find(({ id }) => id === offerId);
      const listing = findListing(world, offer?.listingId);
      if (!offer || listing?.sellerId !== c.var.memberId) return refuse(c, 404, "NO_OFFER", "That offer is gone.");
      if (offer.status !== "pending") return refuse(c, 409, "ANSWERED", "That offer was already answered.");
      const hasBought = (buyerId: string, since: number) =>
        world.orders.some((one) => one.listingId === listing.id && one.buyerId === buyerId && one.createdAt >= since);
      // A piece is promised to each buyer who hasn't bought since their offer was accepted.
      const promised = world.offers.filter(
        ({ listingId, status, buyerId, acceptedAt, createdAt }) =>
          listingId === listing.id && status === "accepted" && !hasBought(buyerId, acceptedAt ?? createdAt),
      );
      if (action === "accept" && (!isForSale(listing) || promised.length >= listing.quantity))
        return refuse(c, 409, "LISTING_UNAVAILABLE", "This listing isn't available.");
      const status = STATUS_AFTER.find(([word]) => word === action)?.[1];
      const counter = status === "countered" ? (numeric(counterAmount) ?? 0) : undefined;
      if (!status || (counter !== undefined && counter <= offer.amount))
        return refuse(c, 400, "BAD_REQUEST", "A counter has to be above the offer.");
      Object.assign(offer, { status, counter, acceptedAt: status === "accepted" ? Date.now() : undefined });
      notify(world, offer.buyerId, {
        type: `offer_${status}`,
        title: counter ? `Your offer was countered at $${counter}` : `Your offer was ${status}`,
        message: listing.title,
        actionUrl: `/marketplace/${listing.id}`,
        actorId: listing.sellerId,
      });
      return c.json({ success: true });
    });
