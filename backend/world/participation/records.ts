import type { Picture } from "../common";

/** A review of a meet. It counts for the meet's organizer page, else for its host. */
export type MeetReview = {
  id: string;
  meetId: string;
  authorId: string;
  rating: number;
  words: string;
  createdAt: number;
};

export type PhotoTag = { kind: "member"; memberId: string } | { kind: "car"; carId: string };

/** One member's photos from one night of a meet. */
export type MeetRecap = {
  id: string;
  meetId: string;
  authorId: string;
  night: string;
  caption: string;
  photos: { picture: Picture; tags: PhotoTag[] }[];
  visibility: "PUBLIC" | "FRIENDS" | "PRIVATE";
  createdAt: number;
};

export type MeetApplication = {
  id: string;
  meetId: string;
  memberId: string;
  kind: "driver" | "vendor" | "sponsor";
  status: "pending" | "approved" | "rejected";
  tierName?: string;
  /** In cents, due once it is approved. */
  fee: number;
  paidAt?: number;
  message?: string;
  carId?: string;
  answers?: Record<string, string>;
  businessName?: string;
  productDescription?: string;
  contactEmail?: string;
  reviewNote?: string;
  createdAt: number;
};

/** A member's request to run an organizer page. The approved one names the page's owner. */
export type OrganizerClaim = {
  id: string;
  pageId: string;
  memberId: string;
  status: "pending" | "approved";
  code: string;
  message: string;
  contact: string;
  createdAt: number;
};

export type ParticipationRecords = {
  meetReviews: MeetReview[];
  meetRecaps: MeetRecap[];
  meetApplications: MeetApplication[];
  organizerClaims: OrganizerClaim[];
};
