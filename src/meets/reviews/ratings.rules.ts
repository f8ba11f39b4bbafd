import { type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { countOf, numeric, trimmed } from "@/lib/read";
import { counted } from "@/lib/text";
import { encoded } from "@/lib/url";
import type { Review } from "./organizerReviews.rules";

/** Shown when there is no average. */
export const NO_VALUE = "—";

export const toCount = (value: unknown) => countOf(numeric(value));

export function toAverage(value: unknown) {
  const average = numeric(value) ?? 0;
  return average > 0 ? Math.min(average, 5) : null;
}

/** Without a `count`, only the average is checked. */
export function formatAverage(average: unknown, count?: unknown) {
  if (count !== undefined && toCount(count) === 0) return NO_VALUE;
  return toAverage(average)?.toFixed(1) ?? NO_VALUE;
}

export const reviewsLabel = (count: number) => counted(count, "review");

type ReportedReview = {
  id?: string | null;
  authorId?: string | null;
  authorName?: string | null;
  rating?: unknown;
  text?: unknown;
  contextUrl?: string;
};

/** Used for reviews of both meets and shops. Null for the viewer's own review. */
export function reviewReportTarget(review: ReportedReview, viewerId?: string | null): ReportTarget | null {
  const { id, authorId, authorName, contextUrl } = review;
  if (!id || (viewerId && authorId === viewerId)) return null;
  const rating = numeric(review.rating) ?? 0;
  return {
    contentType: "review",
    contentId: id,
    contentOwnerId: authorId ?? null,
    contentOwnerName: authorName ?? null,
    snippet: snippetOf([rating > 0 && `${Math.round(rating)}/5`, trimmed(review.text)].filter(Boolean).join(" — ")),
    ...(contextUrl?.startsWith("/") && { contextUrl }),
  };
}

export const meetReviewReportTarget = (review: Review, viewerId: string | undefined) =>
  reviewReportTarget(
    {
      ...review,
      authorId: review.reviewerId,
      authorName: review.reviewerName,
      contextUrl: review.eventId && `/public-meets/${encoded(review.eventId)}`,
    },
    viewerId,
  );

type HostStats = { averageRating: number; totalReviews: number; totalEvents: number };

/** Null when the host has no ratings. */
export function hostRating(stats: HostStats | null | undefined) {
  const rating = formatAverage(stats?.averageRating, stats?.totalReviews);
  return rating === NO_VALUE ? null : rating;
}

export function hostSummary(stats: HostStats | null | undefined) {
  const rating = hostRating(stats);
  if (!stats || !rating) return "No reviews yet.";
  const events = stats.totalEvents ? ` · ${stats.totalEvents} events run` : "";
  return `${rating} from ${reviewsLabel(stats.totalReviews)}${events}`;
}

/** The reviews of this meet come first. The viewer's own is left out, because it is shown separately. */
export const reviewsBesideMeet = (reviews: readonly Review[], meetId: string, viewerId: string | undefined) => [
  ...reviews.filter(({ eventId, reviewerId }) => eventId === meetId && !(viewerId && reviewerId === viewerId)),
  ...reviews.filter(({ eventId }) => eventId !== meetId),
];
