import { useMemberId } from "@/identity/useAuth";
import { openSignIn } from "@/ui/navigation/openModal";
import { meetToday } from "@/ui/time/meetTime.rules";
import type { Meet } from "../meet.rules";
import { openMeetReviewComposer } from "./openComposer";
import type { Review } from "./organizerReviews.rules";
import { ReviewItem } from "./ReviewItem";
import { ReviewNotice, ReviewsLoading, SignInToReview, WriteReviewButton } from "./ReviewLines";
import { reviewEligibility } from "./reviews.rules";

type Props = {
  meet: Meet;
  hostName: string;
  /** Undefined while it is loading; null when the viewer hasn't written one. */
  myReview?: Review | null;
  selfIds?: string[];
  onChanged: () => void;
  /** Called before the review form or the sign-in opens. */
  onBeforeOpen: () => void;
};

/** The viewer's review of a meet, a button to write one, or the reason why they can't. */
export function MeetReviewAction({ meet, hostName, myReview, selfIds, onChanged, onBeforeOpen }: Props) {
  const viewerId = useMemberId();
  if (myReview === undefined) return <ReviewsLoading />;
  if (myReview) {
    return (
      <ReviewItem
        review={myReview}
        mine
        hostName={hostName}
        showEvent={false}
        onDeleted={onChanged}
        onBeforeEdit={onBeforeOpen}
      />
    );
  }

  function open() {
    onBeforeOpen();
    if (viewerId) openMeetReviewComposer(meet, hostName);
    else openSignIn();
  }

  if (!viewerId) return <SignInToReview onPress={open} />;
  const { canWrite, reason, words } = reviewEligibility({ meet, viewerId, selfIds, today: meetToday(meet) });
  if (canWrite) return <WriteReviewButton onPress={open} />;
  return <ReviewNotice icon={reason === "not-started" ? "time-outline" : undefined} words={words} />;
}
