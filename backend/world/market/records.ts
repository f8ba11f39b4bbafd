import type { Picture } from "../common";

/** Something that a member sells. */
export type Listing = {
  id: string;
  sellerId: string;
  title: string;
  words: string;
  category: string;
  condition: string;
  /** Only active listings show to buyers. */
  status: "active" | "draft" | "sold";
  /** Units in stock. */
  quantity: number;
  /** In dollars; absent for pickup only. */
  shippingCost?: number;
  /** Where the seller said that it is; else their home shows, unless they hide it. */
  place?: { city: string; region?: string };
  fits?: { year?: number; make?: string; model?: string };
  /** What a post writes after "@/affiliate/" to show it. */
  affiliateCode?: string;
  type?: "part" | "software" | "vehicle";
  /** In dollars; absent where the seller wants to be asked. */
  price?: number;
  /** The part of the catalog that it is. */
  catalogPartId?: string;
  pictures: Picture[];
  createdAt: number;
};

export type Offer = {
  id: string;
  listingId: string;
  buyerId: string;
  /** In dollars. Once accepted, it is this buyer's price. */
  amount: number;
  counter?: number;
  status: "pending" | "accepted" | "rejected" | "countered";
  createdAt: number;
};

export type CartItem = { id: string; memberId: string; listingId: string; quantity: number; affiliateCode?: string };

/** One listing of a purchase, priced in cents. */
export type PricedLine = { listingId: string; quantity: number; goods: number; shipping: number; tax: number };

/** A purchase from its review on. Its id is that of the provider's payment intent. */
export type Purchase = {
  id: string;
  buyerId: string;
  lines: PricedLine[];
  shipTo?: Record<string, unknown>;
  status: "open" | "ordered" | "refunded";
  /** Why it was refunded. */
  problem?: { code: string; words: string };
};

/** Stands behind the buyer's order, the seller's sale, the escrow status and the tracking. */
export type Order = PricedLine & {
  id: string;
  purchaseId: string;
  buyerId: string;
  sellerId: string;
  title: string;
  picture?: Picture;
  status: "paid" | "shipped" | "delivered" | "cancelled";
  shipment?: { trackingNumber: string; carrier?: string; shippedAt: number };
  confirmedAt?: number;
  /** While there is one, the funds stay held. */
  dispute?: { id: string; reason: string; words: string };
  createdAt: number;
};

export type Feeler = {
  id: string;
  ownerId: string;
  kind: "parts" | "vehicle";
  title: string;
  words: string;
  price?: number;
  car?: { year?: number; make?: string; model?: string };
  pictures: Picture[];
  interested: string[];
  createdAt: number;
};

export type MarketRecords = {
  listings: Listing[];
  offers: Offer[];
  cartItems: CartItem[];
  purchases: Purchase[];
  orders: Order[];
  feelers: Feeler[];
};
