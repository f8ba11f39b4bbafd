import { goneAuthorName, isGoneName } from "@/identity/standing.rules";
import { type BadgeFields, badgeMemberOf } from "@/levels/badges.rules";
import { numeric, type Raw, text } from "@/lib/read";

export type Review = {
  id: string;
  rating: number;
  text: string;
  createdAt?: string;
  reviewerName: string;
  reviewerUsername?: string;
  reviewerId?: string;
  reviewerAvatar?: string;
  /** Only present in an organizer's list of reviews. */
  reviewerBadges?: BadgeFields;
  eventTitle?: string;
  eventId?: string;
  helpfulCount: number;
  reviewerLevelName?: string;
};

const first = (...values: unknown[]) => values.map((value) => text(value)).find(Boolean);

const goneNameOf = ({ accountGone, username, userName }: Raw) =>
  goneAuthorName({ accountGone }) ?? (!username && isGoneName(userName) ? text(userName) : null);

/** Reviewers with a deleted account are shown without a name, page or picture. */
export function normalizeReview(entry: Raw): Review {
  const goneName = goneNameOf(entry);
  return {
    id: String(entry.reviewId ?? entry.id ?? ""),
    rating: numeric(entry.rating) ?? 0,
    text: text(entry.reviewText ?? entry.content ?? entry.text),
    createdAt: first(entry.createdAt),
    reviewerName: first(goneName, entry.userName, entry.username, entry.reviewerName) ?? "Member",
    reviewerUsername: goneName ? undefined : first(entry.username),
    reviewerId: first(entry.userId),
    reviewerAvatar: goneName ? undefined : first(entry.userAvatar, entry.avatar, entry.reviewerAvatar),
    eventTitle: first(entry.eventTitle),
    eventId: first(entry.eventId),
    helpfulCount: numeric(entry.helpful) ?? 0,
    reviewerLevelName: first(entry.reviewerLevelName),
  };
}

/** The reviews in an organizer's list also contain badges, and may have the username only as `userName`. */
export function readOrganizerReview(entry: Raw): Review {
  const gone = goneNameOf(entry) !== null;
  return {
    ...normalizeReview(entry),
    text: first(entry.reviewText, entry.content, entry.text) ?? "",
    reviewerUsername: gone ? undefined : first(entry.username, entry.userName),
    reviewerBadges: badgeMemberOf(entry, {
      nested: ["reviewer", "author", "user"],
      prefixes: ["user", "reviewer"],
      gone,
    }),
  };
}
