import { useDeferredValue } from "react";
import { StyleSheet, useWindowDimensions } from "react-native";
import { HostMeetFeedCard } from "@/feed/cards/meets/HostMeetFeedCard";
import { isHostMeetItem } from "@/meets/cards/meetCards.rules";
import { MeetRecapCard } from "@/meets/recaps/MeetRecapCard";
import { isMeetRecapItem } from "@/meets/recaps/recaps.rules";
import { ShopPostCard } from "@/shops/posts/ShopPostCard";
import { isShopPost } from "@/shops/posts/shopPosts.rules";
import { SpottingCard } from "@/spots/spotting/SpottingCard";
import { isSpottingItem } from "@/spots/spotting/spotting.rules";
import { Box } from "@/ui/kit/Box";
import { feedCardStyles as fc } from "../cards/feedCardStyles";
import { GarageFeedCard } from "../cards/garage/GarageFeedCard";
import { isGarageFeedItem } from "../cards/garage/garageCars.rules";
import { ListingCard } from "../cards/ListingCard";
import { MeetGoingFeedCard } from "../cards/meets/MeetGoingFeedCard";
import { isMeetGoingItem, isNearbyMeetItem } from "../cards/meets/meetItems.rules";
import { NearbyMeetFeedCard } from "../cards/meets/NearbyMeetFeedCard";
import { PostCard } from "../cards/PostCard";
import { ShopCard } from "../cards/ShopCard";
import { useTextScale } from "../cards/useTextScale";
import type { FeedItem, LikeStats } from "../feed.rules";
import { rowHeight } from "./rowHeight.rules";
import type { FeedRow } from "./weave.rules";

/** Beside the cards of a page. */
export const PAGE_MARGIN = 14;

/** The same for all rows of a page: a row that nothing changed for isn't drawn again. */
export type RowContext = {
  viewerId?: string;
  blocked: ReadonlySet<string>;
  onOpenPhoto: (photos: string[], index: number) => void;
  onToggleLike: (item: FeedItem) => void;
  onActions: (item: FeedItem) => void;
  onCarActions: (item: FeedItem) => void;
};

type Props = { row: FeedRow; context: RowContext; stats?: LikeStats; busy: boolean };

/**
 * The card for a row of Home. Its place comes at once, the card itself bit by bit, so that the list goes on scrolling
 * meanwhile. `urgent`: without delay, for what is seen first.
 */
export function FeedRowCard({ urgent, row, context, stats, busy }: Props & { urgent: boolean }) {
  const isDue = useDeferredValue(true, urgent);
  return isDue ? <Card row={row} context={context} stats={stats} busy={busy} /> : <Place row={row} />;
}

function Place({ row }: { row: FeedRow }) {
  const { width } = useWindowDimensions();
  const height = rowHeight(row, width - 2 * PAGE_MARGIN, useTextScale());
  return <Box style={[fc.card, styles.place, { height }]} />;
}

function Card({ row, context, stats, busy }: Props) {
  return (
    <Box style={styles.row}>
      {row.kind === "shop" ? <ShopCard p={row.shop} /> : null}
      {row.kind === "listing" ? <ListingCard l={row.listing} /> : null}
      {row.kind === "post" ? <Post post={row.post} context={context} stats={stats} busy={busy} /> : null}
    </Box>
  );
}

type PostProps = Omit<Props, "row"> & { post: FeedItem };

function Post({ post, context, stats, busy }: PostProps) {
  const { viewerId, blocked, onOpenPhoto, onToggleLike, onActions, onCarActions } = context;
  const likes = { stats, busy, onToggleLike };
  const all = { ...likes, onOpenPhoto, onActions };
  if (isGarageFeedItem(post)) {
    return <GarageFeedCard item={post} viewerId={viewerId} onActions={onCarActions} {...likes} />;
  }
  if (isHostMeetItem(post)) return <HostMeetFeedCard item={post} />;
  if (isMeetGoingItem(post)) return <MeetGoingFeedCard item={post} blocked={blocked} />;
  if (isNearbyMeetItem(post)) return <NearbyMeetFeedCard item={post} />;
  if (isMeetRecapItem(post)) return <MeetRecapCard item={post} {...all} />;
  if (isSpottingItem(post)) return <SpottingCard item={post} {...all} />;
  if (isShopPost(post)) return <ShopPostCard item={post} {...all} />;
  return <PostCard item={post} {...all} />;
}

const GAP = 12;

const styles = StyleSheet.create({ row: { paddingBottom: GAP }, place: { marginBottom: GAP } });
