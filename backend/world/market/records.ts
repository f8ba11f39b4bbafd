import type { Picture } from "../common";

/** Something that a member sells. */
export type Listing = {
  id: string;
  sellerId: string;
  title: string;
  words: string;
  category: string;
  condition: "new" | "used" | "refurbished";
  type?: "part" | "software" | "vehicle";
  /** In whole dollars; absent where the seller wants to be asked. */
  price?: number;
  /** The part of the catalog that it is. */
  catalogPartId?: string;
  pictures: Picture[];
  createdAt: number;
};

export type MarketRecords = {
  listings: Listing[];
};
