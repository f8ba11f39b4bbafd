import type { Picture } from "../common";

// Money is in cents.

/** A job that a member asks others to do. */
export type Job = {
  id: string;
  ownerId: string;
  kind: string;
  title: string;
  words: string;
  budget: string;
  place: string;
  urgency?: string;
  /** The members who offered to do it. */
  applicantIds?: string[];
  status: string;
  createdAt: number;
};

export type Appointment = {
  startAt: number;
  minutes: number;
  confirmation: "auto_confirmed" | "pending" | "confirmed" | "alternative_proposed";
  /** The new time that the shop proposes. It is reserved instead of `startAt`. */
  proposal?: { startAt: number; note: string };
  windowHours: number;
};

export type EstimateLine = {
  kind: "labor" | "part";
  description: string;
  hours?: number;
  quantity?: number;
  subtotalCents: number;
};

/** News of a job. When its ready day changes, `from` and `to` are the old and new one. */
export type JobUpdate = {
  postedAt: number;
  kind: string;
  label: string;
  from?: string;
  to?: string;
  text?: string;
  pictures?: Picture[];
};

/** Work between a member and a shop. It is over and paid for when its status is "closed". */
export type ServiceJob = {
  id: string;
  customerId: string;
  /** Absent while no shop has accepted a posted job. */
  shopId?: string;
  entry: "booking" | "open_job" | "drop_off";
  status: string;
  /** The booked service's name, or the title of a posted job or drop-off. */
  title: string;
  category?: string;
  urgency?: string;
  words: string;
  car: { carId?: string; year?: number; make: string; model: string; mileage?: number };
  pictures: Picture[];
  dropOffPicture?: Picture;
  appointment?: Appointment;
  booking?: {
    offeringId: string;
    contactPhone: string;
    /** After the discount. */
    priceCents: number;
    hold: { cents: number; cardId?: string; state: "held" | "released" | "charged" };
    promoCode?: string;
    sharedBuildId?: string;
  };
  estimate?: { diagnosisSummary: string; recommendedWork: string; lines: EstimateLine[]; taxCents: number };
  finalCents?: number;
  /** "YYYY-MM-DD". */
  readyDay?: string;
  updates: JobUpdate[];
  createdAt: number;
};

export type PromoCode = { id: string; shopId: string; code: string; percentOff: number; endsAt?: number };

/** Its id is the member's. */
export type CalendarFeed = { id: string; secret: string };

/** A member who helps others buy a car. Its id is the member's. */
export type Navigator = {
  id: string;
  location: string;
  fee: string;
  yearsExperience: number;
  completedDeals: number;
  rating: number;
  reviewCount: number;
  bio: string;
  specialties: string[];
  brands: string[];
};

export type BookingRecords = {
  navigators: Navigator[];
  jobs: Job[];
  serviceJobs: ServiceJob[];
  promoCodes: PromoCode[];
  calendarFeeds: CalendarFeed[];
};
