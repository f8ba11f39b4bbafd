import { type Raw, record } from "@/lib/read";

export function feedCounts(item: Raw) {
  const stats = record(item.stats);
  const count = (value: unknown) => Number(value) || 0;
  return { likes: count(stats.likes ?? item.likeCount), comments: count(stats.comments ?? item.commentCount) };
}

export const isClubPost = (item: { contentType?: unknown }) => item.contentType === "club_post";
