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
  reviewerBadges: BadgeFields;
  eventTitle?: string;
  eventId?: string;
  helpfulCount: number;
  reviewerLevelName?: string;
};

const first = (...values: unknown[]) => values.map((value) => text(value)).find(Boolean);

/** One review of an organizer. A reviewer whose account is gone keeps no name, page or picture. */
export function readOrganizerReview(entry: Raw): Review {
  const { accountGone, username, userName } = entry;
  const goneName = goneAuthorName({ accountGone }) ?? (!username && isGoneName(userName) ? text(userName) : null);
  return {
    id: String(entry.reviewId ?? entry.id ?? ""),
    rating: numeric(entry.rating) ?? 0,
    text: first(entry.reviewText, entry.content, entry.text) ?? "",
    createdAt: first(entry.createdAt),
    reviewerName: first(goneName, userName, username, entry.reviewerName) ?? "Member",
    reviewerUsername: goneName ? undefined : first(username, userName),
    reviewerId: first(entry.userId),
    reviewerAvatar: goneName ? undefined : first(entry.userAvatar, entry.avatar, entry.reviewerAvatar),
    reviewerBadges: badgeMemberOf(entry, {
      nested: ["reviewer", "author", "user"],
      prefixes: ["user", "reviewer"],
      gone: goneName !== null,
    }),
    eventTitle: first(entry.eventTitle),
    eventId: first(entry.eventId),
    helpfulCount: numeric(entry.helpful) ?? 0,
    reviewerLevelName: first(entry.reviewerLevelName),
  };
}
