/*
 * Gathers the demo's market records in one object and hands the same `now` to each dated list, so
 * that their ages agree.
 */
import { listings } from "./listings";
import type { MarketRecords } from "./records";
import { cartItems, feelers, offers, orders } from "./trade";

export const marketDemo = (now: number): MarketRecords => ({
  listings: listings(now),
  offers: offers(now),
  cartItems: cartItems(),
  purchases: [],
  orders: orders(now),
  feelers: feelers(now),
});
