import type { Picture, Place } from "../common";

export type Shop = {
  id: string;
  slug: string;
  name: string;
  /** Absent while nobody has claimed it. */
  ownerId?: string;
  category: string;
  summary: string;
  sign: Picture;
  cover?: Picture;
  place: Place;
  address: string;
  phone?: string;
  established: number;
  services: { name: string; cents: number; minutes: number }[];
  /** "monday" and so on to opening and closing time; a day that is missing is closed. */
  hours: Record<string, [string, string]>;
  verified?: boolean;
  createdAt: number;
};

export type ShopPost = { id: string; shopId: string; words: string; pictures: Picture[]; createdAt: number };

/** What a member says of the work that a shop did. */
export type Review = {
  id: string;
  authorId: string;
  shopId: string;
  service: string;
  rating: number;
  words: string;
  createdAt: number;
};

export type ShopRecords = {
  shops: Shop[];
  shopPosts: ShopPost[];
  reviews: Review[];
};
