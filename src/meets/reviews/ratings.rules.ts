import { type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { countOf, numeric, trimmed } from "@/lib/read";

/** Stands wherever there is no average. */
export const NO_VALUE = "—";

export const toCount = (value: unknown) => countOf(numeric(value));

export function toAverage(value: unknown) {
  const average = numeric(value) ?? 0;
  return average > 0 ? Math.min(average, 5) : null;
}

/** Without a `count` the average alone decides. */
export function formatAverage(average: unknown, count?: unknown) {
  if (count !== undefined && toCount(count) === 0) return NO_VALUE;
  return toAverage(average)?.toFixed(1) ?? NO_VALUE;
}

export const reviewsLabel = (count: number) => `${count} review${count === 1 ? "" : "s"}`;

type ReportedReview = {
  id?: string | null;
  authorId?: string | null;
  authorName?: string | null;
  rating?: unknown;
  text?: unknown;
  contextUrl?: string;
};

/** For reviews of meets and of shops. Null for the viewer's own. */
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
