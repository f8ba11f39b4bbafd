import { listings } from "./listings";
import type { MarketRecords } from "./records";
import { feelers, offers, orders } from "./trade";

export const marketDemo = (now: number): MarketRecords => ({
  listings: listings(now),
  offers: offers(now),
  cartItems: [],
  purchases: [],
  orders: orders(now),
  feelers: feelers(now),
});
