// Reviews of a shop's work, and the shop's replies to them.
import { goneAuthorName } from "@/identity/standing.rules";
import { badgeMemberOf } from "@/levels/badges.rules";
import { asText, filled, numeric, type Raw, record, text, trimmed } from "@/lib/read";
import { isValidBoothId } from "./acting.rules";

export const REVIEW_REPLY_MAX = 1000;

export type ShopReview = ReturnType<typeof readShopReview>;

export function readShopReview(raw: Raw) {
  const goneName = goneAuthorName({ accountGone: raw.accountGone });
  const places = { nested: ["reviewer", "author", "user"], prefixes: ["user", "reviewer"], gone: goneName !== null };
  return {
    id: String(raw.reviewId ?? raw.id ?? ""),
    rating: numeric(raw.rating ?? raw.overallRating) ?? 0,
    title: text(raw.title) || undefined,
    comment: text(raw.comment ?? raw.reviewText ?? raw.content),
    createdAt: raw.createdAt,
    reviewerName: goneName ?? (text(raw.userName) || text(raw.username) || text(raw.reviewerName) || "Member"),
    reviewerId: raw.userId == null ? undefined : String(raw.userId),
    reviewerAvatar: goneName ? undefined : text(raw.userAvatar ?? raw.avatar) || undefined,
    reviewerBadges: badgeMemberOf(raw, places),
    vehicleInfo:
      [raw.vehicleYear, raw.vehicleMake, raw.vehicleModel].map(asText).filter(Boolean).join(" ") || undefined,
    serviceType: text(raw.serviceType) || undefined,
    photos: Array.isArray(raw.photos) ? (raw.photos as unknown[]) : undefined,
    ownerResponse: ownerReplyText(raw) ?? undefined,
  };
}

export function ownerReplyText(review: unknown) {
  const { ownerResponse, vendorResponse, response } = record(review);
  return filled(ownerResponse) ?? filled(vendorResponse) ?? filled(response);
}

export function reviewReplyProblem(reply: unknown) {
  const { length } = trimmed(reply);
  if (!length) return "Write a reply first.";
  return length > REVIEW_REPLY_MAX ? `Replies can be up to ${REVIEW_REPLY_MAX} characters.` : null;
}

export type ReviewReplyBody = { serviceId: string; reviewId: string; response: string; actingAsBoothId: string };

/** Null when the reply isn't valid. */
export function reviewReplyBody(review: Raw, boothId: unknown, reply: unknown): ReviewReplyBody | null {
  const serviceId = trimmed(review.serviceId);
  const reviewId = trimmed(review.reviewId);
  if (!serviceId || !reviewId || !isValidBoothId(boothId) || reviewReplyProblem(reply)) return null;
  return { serviceId, reviewId, response: trimmed(reply), actingAsBoothId: boothId };
}

export const canReplyToReviews = (booth: Raw | null | undefined) =>
  booth?.status === "ACTIVE" && (booth.myRole ?? "owner") === "owner";
