import type { LikeStats } from "@/feed/feed.rules";
import { likeKey, noteLoaded, pressLike } from "@/feed/likes/useLike";
import { fetchInteractionStats, toggleLike } from "@/services/users/interactions";

type Kind = "spot" | "spotting";

/** A like that fails is taken back without a message. */
export function pressSpotLike(kind: Kind, id: string, shown: LikeStats) {
  // The service flips what it holds: on an item that was liked without the screen knowing, the count goes down.
  const send = async (turnOn: boolean) => {
    const liked = await toggleLike(kind, id, turnOn);
    return { liked, likes: Math.max(0, shown.likes + (liked ? 1 : -1)) };
  };
  pressLike(kind, id, send, shown).catch(() => {});
}

/** A failed read keeps what is shown. */
export async function readSpotLike(kind: Kind, id: string, leastLikes = 0) {
  const askedAt = Date.now();
  const stats = await fetchInteractionStats(kind, id).catch(() => null);
  if (stats) noteLoaded(askedAt, [[likeKey(kind, id), { ...stats, likes: Math.max(stats.likes, leastLikes) }]]);
}
