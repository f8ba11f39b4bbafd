import { isUnanswered } from "@/lib/errors";
import { setListingStatus } from "@/services/market/seller";
import { Badge } from "@/ui/kit/Badge";
import { Panel } from "@/ui/kit/Panel";
import { PillButton } from "@/ui/kit/PillButton";
import { Thumb } from "@/ui/kit/Thumb";
import { C } from "@/ui/theme";
import { useToast } from "@/ui/toast/useToast";
import { Actions } from "../Actions";
import { listingImage, listingPrice, type MarketListing } from "../listings.rules";
import { Summary } from "../Summary";
import { isPaused } from "./seller.rules";
import type { Console } from "./useConsole";

const DONE = { sold: "Marked sold", draft: "Listing paused", active: "Listing live again" };
const FAILURE = "That didn’t stick — try again";

export function MyListingCard({ listing, seller }: { listing: MarketListing; seller: Console }) {
  const toast = useToast();
  const paused = isPaused(listing);
  const button = { size: "small", tone: "outline", busy: seller.isBusy(listing.id) } as const;

  const set = (status: keyof typeof DONE) =>
    seller.change((signal) => setListingStatus(listing.id, status, signal), {
      key: listing.id,
      done: DONE[status],
      failure: FAILURE,
      onError: (message, error) => toast(isUnanswered(error) ? message : FAILURE, "error"),
    });

  const badge = paused ? (
    <Badge label="PAUSED" />
  ) : (
    <Badge label={(listing.status || "active").toUpperCase()} bg={C.greenDim} fg={C.green} />
  );
  return (
    <Panel compact>
      <Summary
        picture={<Thumb size={56} uri={listingImage(listing)} icon="pricetag-outline" />}
        title={listing.title || "Listing"}
        amount={listingPrice(listing)}
      />
      <Actions status={badge}>
        <PillButton {...button} label={paused ? "RESUME" : "PAUSE"} onPress={() => set(paused ? "active" : "draft")} />
        <PillButton {...button} label="SOLD" onPress={() => set("sold")} />
      </Actions>
    </Panel>
  );
}
