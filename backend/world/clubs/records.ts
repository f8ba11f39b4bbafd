import type { Picture } from "../common";
import type { CarRestriction } from "../garage/records";

export type ClubRole = "owner" | "admin" | "moderator" | "member";

export type ClubMember = {
  memberId: string;
  role: ClubRole;
  joinedVia: "founded" | "invited" | "open" | "vendor" | "applied";
  /** Their last dues payment failed. They keep their rank, but can't use it until they pay. */
  pastDue?: boolean;
  /** The end of the period that monthly dues have paid for. */
  paidUntilAt?: number;
  /** They have cancelled, and are out at `paidUntilAt`. */
  leaving?: boolean;
  /** Their club car. */
  carId?: string;
  /** When they hid or deleted their club car; the club asks for another until this is cleared. */
  carRemovedAt?: number;
  /** A car that waits for the leaders. */
  pendingCar?: { carId: string; submittedAt: number };
  customRoleIds?: string[];
  createdAt: number;
};

/** A local club's home city. */
export type ClubHome = { city?: string; region?: string; country?: string; lat: number; lng: number };

export type Club = {
  id: string;
  slug: string;
  name: string;
  /** Its description. */
  words: string;
  emblem?: Picture;
  cover?: Picture;
  place?: ClubHome;
  /** As its leaders wrote it, for a club without a home city. */
  region?: string;
  established: number;
  official?: boolean;
  joinMode: "open" | "approval";
  reach: "local" | "global";
  radiusKm?: number;
  features: string[];
  /** Rule lines from the new-club form, or the record that the settings send. */
  requirements: string[] | { minModLevel?: number; tags: string[]; other: string };
  /** The kinds of cars that it is for, in words. Only `restriction` keeps anybody out. */
  categories: string[];
  restriction?: CarRestriction;
  restrictedAt?: number;
  /** In cents. */
  monthlyFee?: number;
  oneTimeFee?: number;
  followersEnabled: boolean;
  marketTabs: { parts: boolean; cars: boolean };
  customRoles: { id: string; label: string; color: string | null }[];
  partners: { type: "user" | "shop"; id: string; createdAt: number }[];
  /** Who is in the club. Exactly one of them is its owner. */
  members: ClubMember[];
  /** Approved, and in once their dues are paid. */
  awaitingDues: ClubMember[];
  /** Whom the club has removed. They need an approval or an invite to return; the banned can't. */
  removed: { memberId: string; banned?: boolean; createdAt: number }[];
  followers: string[];
  createdAt: number;
};

export type ClubApplication = {
  id: string;
  clubId: string;
  memberId: string;
  status: "pending" | "approved" | "rejected";
  participation: string;
  /** As it was when they applied. */
  car?: { id: string; year: number; make: string; model: string; trim?: string };
  note?: string;
  rejectionReason?: string;
  /** Who approved it past the car rule. */
  override?: { byId: string; createdAt: number };
  createdAt: number;
};

export type ClubInvite = {
  id: string;
  clubId: string;
  inviteeId: string;
  inviterId: string;
  notifiedAt: number;
  /** A declined invite stays until it expires, and keeps the club from asking again. */
  declinedAt?: number;
  expiresAt: number;
  createdAt: number;
};

export type ClubPost = {
  id: string;
  clubId: string;
  authorId: string;
  words: string;
  pictures: Picture[];
  /** The club event that it is a recap of. */
  eventId?: string;
  createdAt: number;
};

/** An event on a club's own calendar. The meets that a club hosts are listed beside these. */
export type ClubEvent = {
  id: string;
  clubId: string;
  title: string;
  venue: string;
  timezone: string;
  startsAt: number;
  endsAt: number;
  /** In cents. */
  price?: number;
  cancelled?: boolean;
  goingIds: string[];
  /** Who has paid. A ticket stays paid when its holder steps back. */
  ticketHolderIds: string[];
  checkIns: { memberId: string; via: "host" | "photo"; createdAt: number }[];
};

type PartForSale = { kind: "part"; condition: string; brand?: string; catalogPartId?: string };

type CarForSale = {
  kind: "car";
  year: number;
  make: string;
  model: string;
  trim?: string;
  mileage?: number;
  mileageUnit: "km" | "mi";
  carId?: string;
};

export type ClubSaleItem = PartForSale | CarForSale;

export type ClubListing = {
  id: string;
  clubId: string;
  sellerId: string;
  status: "active" | "sold" | "closed" | "removed";
  closedReason?: "seller_left" | "seller_removed";
  removalReason?: string;
  title: string;
  /** In cents. */
  price: number;
  words: string;
  pictures: Picture[];
  item: ClubSaleItem;
  createdAt: number;
  updatedAt: number;
};

export type ClubRecords = {
  clubEvents: ClubEvent[];
  clubListings: ClubListing[];
  clubs: Club[];
  /** As they were at their end. No service shows them. */
  disbandedClubs: (Club & { posts: ClubPost[] })[];
  clubApplications: ClubApplication[];
  clubInvites: ClubInvite[];
  clubPosts: ClubPost[];
};
