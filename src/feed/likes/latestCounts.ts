import { useEffect, useEffectEvent } from "react";
import { memberStore } from "@/lib/memberCache";
import type { FeedItem, LikeStats } from "../feed.rules";

type Counts = { item: FeedItem; found: Partial<LikeStats> };

/** What an item's own page found or changed last: the cards that led there say the same. */
export const latestCounts = memberStore<Counts | null>(null);

/** Leave out what isn't known yet. */
export function useTellCounts(item: FeedItem, { likes, comments, liked }: Partial<LikeStats>) {
  const tell = useEffectEvent((found: Partial<LikeStats>) => latestCounts.set({ item, found }));
  useEffect(() => {
    if (likes !== undefined) tell({ likes, liked });
  }, [likes, liked]);
  useEffect(() => {
    if (comments !== undefined) tell({ comments });
  }, [comments]);
}
