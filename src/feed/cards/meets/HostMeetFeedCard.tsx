import { MeetFeedStrip } from "@/feed/cards/meets/MeetFeedStrip";
import { cardMeetOf } from "@/feed/cards/meets/meetItems.rules";
import type { FeedItem } from "@/feed/feed.rules";
import { memberRouteParam } from "@/identity/standing.rules";
import { record } from "@/lib/read";
import { HOST_MEET_HEADLINE, hostMeetHostName } from "@/meets/cards/hostMeet.rules";
import { MeetCard } from "@/meets/cards/MeetCard";
import { MemberLink } from "@/members/MemberLink";
import { Avatar } from "@/ui/pictures/Avatar";
import { timeAgo } from "@/ui/time/timeLabels.rules";

/** A card for a meet hosted by a member. */
export function HostMeetFeedCard({ item }: { item: FeedItem }) {
  const meet = cardMeetOf(item);
  if (!meet.id) return null;
  const name = hostMeetHostName(item);
  const lead = (
    <MemberLink username={memberRouteParam(record(item.author))} name={name} label={`Open ${name}'s page`} hitSlop={5}>
      <Avatar uri={item.author?.avatar} size={34} />
    </MemberLink>
  );
  const strip = (
    <MeetFeedStrip lead={lead} text={`${name} ${HOST_MEET_HEADLINE}`} when={timeAgo(item.createdAt)} pill="New Meet" />
  );
  return <MeetCard item={meet} from="feed" header={strip} />;
}
