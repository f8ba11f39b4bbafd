import type { Picture } from "../common";

/** An item that a member sells. */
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
  /** In dollars. Absent when the item can only be picked up. */
  shippingCost?: number;
  /** The place that the seller gave. Without one, their home is shown unless they hide it. */
  place?: { city: string; region?: string };
  fits?: { year?: number; make?: string; model?: string };
  /** The code in "@/affiliate/CODE", with which a post shows the product. */
  affiliateCode?: string;
  type?: "part" | "software" | "vehicle";
  /** In dollars. Absent when buyers have to ask for it. */
  price?: number;
  /** The part of the catalog that is sold. */
  catalogPartId?: string;
  pictures: Picture[];
  createdAt: number;
};

export type Offer = {
  id: string;
  listingId: string;
  buyerId: string;
  /** In dollars. An accepted offer is the buyer's price. */
  amount: number;
  counter?: number;
  status: "pending" | "accepted" | "rejected" | "countered";
  createdAt: number;
  acceptedAt?: number;
};

export type CartItem = { id: string; memberId: string; listingId: string; quantity: number; affiliateCode?: string };

/** One listing of a purchase, priced in cents. */
export type PricedLine = {
  listingId: string;
  quantity: number;
  goods: number;
  shipping: number;
  tax: number;
  /** The buyer picks it up, so it is never shipped. */
  pickup?: boolean;
};

/** A purchase, from its review on. Its id is that of the provider's payment intent. */
export type Purchase = {
  id: string;
  buyerId: string;
  lines: PricedLine[];
  shipTo?: Record<string, unknown>;
  status: "open" | "ordered" | "refunded";
  /** Why the purchase was refunded. */
  problem?: { code: string; words: string };
};

/** The buyer's order and the seller's sale are this same record, as are the escrow status and the tracking. */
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
  /** The money is held while there is a dispute. */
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
