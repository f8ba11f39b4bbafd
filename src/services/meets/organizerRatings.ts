import { isRecord, number, record, records } from "@/lib/read";
import { encoded } from "@/lib/url";
import { readOrganizerReview } from "@/meets/reviews/organizerReviews.rules";
import { meetsRequest } from "./request";

const readOrganizer = (organizerId: string, what: string) =>
  meetsRequest(`/organizers/${encoded(organizerId)}/${what}`, { required: false });

export type OrganizerStats = {
  averageRating: number;
  totalReviews: number;
  totalEvents: number;
  /** The number of reviews for each number of stars, as sent. */
  ratingDistribution: unknown;
};

/** Null on every failure. */
export async function organizerStats(organizerId: string): Promise<OrganizerStats | null> {
  const body = await readOrganizer(organizerId, "aggregate-stats").catch(() => null);
  const stats = record(body?.data).stats ?? body?.stats ?? body?.data;
  if (!isRecord(stats)) return null;
  return {
    averageRating: number(stats.averageRating),
    totalReviews: number(stats.totalReviews),
    totalEvents: number(stats.totalEvents),
    ratingDistribution: stats.ratingDistribution,
  };
}

/** Throws when the request fails: an empty list would read as "nobody has reviewed". */
export async function organizerReviews(organizerId: string) {
  const body = await readOrganizer(organizerId, "all-reviews");
  return records(record(body.data).reviews ?? body.reviews ?? body.data).map(readOrganizerReview);
}
