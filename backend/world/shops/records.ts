import type { Picture, Place } from "../common";

/** Times as the owner typed them: "09:00". */
export type ShopDay = { open?: string; close?: string; closed?: boolean };

/** A service that can be booked at a shop. */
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
  /** Absent while nobody has claimed the shop. */
  ownerId?: string;
  /** The shop's team, without the owner. */
  staffIds: string[];
  /** Signed up by the owner, and not public yet. */
  provisional?: boolean;
  category: string;
  summary: string;
  sign?: Picture;
  cover?: Picture;
  gallery?: Picture[];
  /** Both coordinates are 0 while the shop has no pin. */
  place: Place;
  address: string;
  /** The shop comes to the customer. */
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
  /** The hourly rate for work that isn't listed. */
  labourCents?: number;
  appointments?: ShopAppointments;
  /** By weekday: "monday" and so on. Missing days are closed. Absent until the shop sets its hours. */
  hours?: Record<string, ShopDay>;
  verified?: boolean;
  featured?: boolean;
  /** How often others have loaded its page. */
  views?: number;
  createdAt: number;
};

/** A member's opinion of a shop. If they wrote several, the newest counts. */
export type ShopTake = {
  id: string;
  shopId: string;
  authorId: string;
  /** From -10 to 10. */
  stance: number;
  words: string;
  /** Whether the take shows its author. */
  named: boolean;
  photos: { picture: Picture; capturedAt?: number }[];
  /** Whether the shop has finished a job for the author. */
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
  /** The team member who posted it, if it wasn't the owner. */
  actorId?: string;
  createdAt: number;
};

/** A member's review of work that a shop did for them. */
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
