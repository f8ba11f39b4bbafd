import { View } from "react-native";
import { Notice } from "@/ui/kit/Notice";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Spinner } from "@/ui/kit/Spinner";
import { ErrorState } from "@/ui/state/ErrorState";
import { SkeletonCards, SkeletonGrid, SkeletonRows } from "@/ui/state/Skeleton";
import { StateMessage } from "@/ui/state/StateMessage";

const nothing = () => {};

export default function States() {
  return (
    <>
      <View>
        <SectionTitle>Nothing there</SectionTitle>
        <StateMessage
          title="No meets yet"
          body="Nothing is planned near you. Pick a lot, set a time, and the others will come."
          cta="Host a meet"
          onCta={nothing}
        />
        <Notice icon="card-outline" words="No cards saved. One gets stored the first time you check out." />
        <StateMessage icon="time-outline" kind="offline" title="Coming soon" body="This part opens in a few weeks." />
      </View>
      <View>
        <SectionTitle>Failed</SectionTitle>
        <ErrorState onRetry={nothing} detail="Code 503 · 18:24:07" />
        <StateMessage
          kind="offline"
          title="You're offline"
          body="What you wrote is kept. It goes out when you're back."
          cta="Try again"
          onCta={nothing}
        />
      </View>
      <View>
        <SectionTitle>Loading</SectionTitle>
        <Spinner padded />
        <SkeletonCards count={2} />
        <SkeletonGrid count={4} />
        <SkeletonRows count={3} />
      </View>
    </>
  );
}
