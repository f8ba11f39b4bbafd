import type { LikeStats } from "@/feed/feed.rules";
import { likeKey, noteLoaded, pressLike } from "@/feed/likes/useLike";
import { fetchInteractionStats, toggleLike } from "@/services/users/interactions";

type Kind = "spot" | "spotting";

/** Toggles a like. A failed one is undone without a message. */
export function pressSpotLike(kind: Kind, id: string, shown: LikeStats) {
  // The service toggles its own state. If the item was already liked without the screen knowing, the count decreases.
  const send = async (turnOn: boolean) => {
    const liked = await toggleLike(kind, id, turnOn);
    return { liked, likes: Math.max(0, shown.likes + (liked ? 1 : -1)) };
  };
  pressLike(kind, id, send, shown).catch(() => {});
}

/** Loads an item's likes. On failure, the displayed ones stay. */
export async function readSpotLike(kind: Kind, id: string, leastLikes = 0) {
  const askedAt = Date.now();
  const stats = await fetchInteractionStats(kind, id).catch(() => null);
  if (stats) noteLoaded(askedAt, [[likeKey(kind, id), { ...stats, likes: Math.max(stats.likes, leastLikes) }]]);
}
