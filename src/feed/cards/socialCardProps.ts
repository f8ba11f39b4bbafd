import type { FeedItem, LikeStats } from "../feed.rules";

/** The props that Home passes to every card that can be liked. */
export type SocialCardProps<Item = FeedItem> = {
  item: Item;
  stats?: LikeStats;
  busy?: boolean;
  onOpenPhoto: (photos: string[], index: number) => void;
  onToggleLike: (item: FeedItem) => void;
  onActions?: (item: FeedItem) => void;
};
