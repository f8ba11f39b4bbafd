import type { Picture } from "../common";
import type { CarRestriction } from "../garage/records";

export type ClubRole = "owner" | "admin" | "moderator" | "member";

export type ClubMember = {
  memberId: string;
  role: ClubRole;
  joinedVia: "founded" | "invited" | "open" | "vendor" | "applied";
  /** The last payment of their dues failed. They keep their role, but not its rights, until they pay. */
  pastDue?: boolean;
  /** The end of the period for which monthly dues are paid. */
  paidUntilAt?: number;
  /** They have cancelled, and leave at `paidUntilAt`. */
  leaving?: boolean;
  /** The car with which they are in the club. */
  carId?: string;
  /** When they hid or deleted their club car. The club asks for another one while this is set. */
  carRemovedAt?: number;
  /** A new club car that the leaders still have to approve. */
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
  /** The region as the leaders wrote it, for a club without a home city. */
  region?: string;
  established: number;
  official?: boolean;
  joinMode: "open" | "approval";
  reach: "local" | "global";
  radiusKm?: number;
  features: string[];
  /** Rule lines from the new-club form, or the record that the settings send. */
  requirements: string[] | { minModLevel?: number; tags: string[]; other: string };
  /** The kinds of cars that the club is for, in words. Only `restriction` excludes cars. */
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
  /** The club's members. Exactly one is the owner. */
  members: ClubMember[];
  /** Approved applicants, who are in once they have paid their dues. */
  awaitingDues: ClubMember[];
  /** Removed members. They need an approval or an invite to return. Banned ones can't. */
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
  /** The applicant's car as it was when they applied. */
  car?: { id: string; year: number; make: string; model: string; trim?: string };
  note?: string;
  rejectionReason?: string;
  /** Who approved the application although the car breaks the club's rule. */
  override?: { byId: string; createdAt: number };
  createdAt: number;
};

export type ClubInvite = {
  id: string;
  clubId: string;
  inviteeId: string;
  inviterId: string;
  notifiedAt: number;
  /** A declined invite stays until it expires, so that the club can't invite the member again before. */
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
  /** The club event that the photos are from. */
  eventId?: string;
  createdAt: number;
};

/** An event on a club's own calendar. Meets that the club hosts are listed beside these. */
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
  /** The members who have paid. Their ticket stays valid when they cancel their RSVP. */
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
  /** Disbanded clubs as they last were. No service shows them. */
  disbandedClubs: (Club & { posts: ClubPost[] })[];
  clubApplications: ClubApplication[];
  clubInvites: ClubInvite[];
  clubPosts: ClubPost[];
};
