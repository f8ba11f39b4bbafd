import type { Picture, Place } from "../common";

/** As its owner typed it: "09:00". */
export type ShopDay = { open?: string; close?: string; closed?: boolean };

/** What can be booked at a shop. */
export type ShopOffering = {
  id: string;
  kind: "service" | "inspection";
  name: string;
  description?: string;
  category: string;
  cents: number;
  /** Other prices for certain cars. */
  vehiclePricing?: { make: string; model?: string; priceCents: number }[];
  minutes: number;
  instantBook: boolean;
  active: boolean;
};

export type ShopAppointments = {
  acceptsBookings: boolean;
  lookaheadDays?: number;
  walkInsWelcome?: boolean;
  cancellationPolicyText?: string;
  cancellationWindowHours?: number;
  noShowPolicyText?: string;
  noShowHoldCents?: number;
};

export type Shop = {
  id: string;
  slug: string;
  name: string;
  /** Absent while nobody has claimed it. */
  ownerId?: string;
  /** Its team, without the owner. */
  staffIds: string[];
  /** Signed up by its owner, and not live yet. */
  provisional?: boolean;
  category: string;
  summary: string;
  sign?: Picture;
  cover?: Picture;
  gallery?: Picture[];
  /** At 0, 0 while it has no pin. */
  place: Place;
  address: string;
  /** It comes to the customer. */
  mobile?: boolean;
  phone?: string;
  email?: string;
  website?: string;
  established?: number;
  specialties?: string[];
  certifications?: string[];
  responseTime?: string;
  priceRange?: string;
  offerings: ShopOffering[];
  /** An hour's work on what is not listed. */
  labourCents?: number;
  appointments?: ShopAppointments;
  /** By "monday" and so on; a day that is missing is closed. Absent while never set. */
  hours?: Record<string, ShopDay>;
  verified?: boolean;
  featured?: boolean;
  /** How often others have loaded its page. */
  views?: number;
  createdAt: number;
};

/** Where a member stands on a shop. Of several by one member, the newest counts. */
export type ShopTake = {
  id: string;
  shopId: string;
  authorId: string;
  /** From -10 to 10. */
  stance: number;
  words: string;
  /** Whether others may know who wrote it. */
  named: boolean;
  photos: { picture: Picture; capturedAt?: number }[];
  /** Tied to a job that the shop finished for its author. */
  verifiedJob: boolean;
  helpfulBy: string[];
  response?: { words: string; createdAt: number };
  createdAt: number;
  editedAt?: number;
};

export type ShopPost = {
  id: string;
  shopId: string;
  words: string;
  pictures: Picture[];
  /** Who posted it, if not the owner. */
  actorId?: string;
  createdAt: number;
};

/** What a member says of the work that a shop did. */
export type Review = {
  id: string;
  authorId: string;
  shopId: string;
  jobId?: string;
  service: string;
  rating: number;
  words: string;
  car?: { year?: number; make: string; model: string };
  /** The owner's reply. */
  response?: { words: string; createdAt: number };
  createdAt: number;
};

/** A private question to a shop, with its one answer. */
export type ShopInquiry = {
  id: string;
  shopId: string;
  customerId: string;
  words: string;
  response?: string;
  createdAt: number;
};

export type ShopRecords = {
  shops: Shop[];
  shopPosts: ShopPost[];
  reviews: Review[];
  shopTakes: ShopTake[];
  shopInquiries: ShopInquiry[];
};
