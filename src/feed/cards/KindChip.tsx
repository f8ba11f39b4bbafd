import { C, scheme } from "@/ui/theme";
import { FeedPill } from "./FeedCardHeader";

const onDark = scheme !== "light";

/** The label and colours for each kind of card. */
export const KIND = {
  build: { label: "New Build", bg: C.amberDim, fg: C.amber },
  journey: { label: "Journal Entry", bg: C.greenDim, fg: C.green },
  forum: { label: "Forum Post", bg: "rgba(59,130,246,0.14)", fg: onDark ? "#93c5fd" : "#2563eb" },
  club: { label: "Club Update", bg: "rgba(168,85,247,0.16)", fg: onDark ? "#d8b4fe" : "#7e22ce" },
  shop: { label: "Service Provider", bg: C.orangeDim, fg: C.orange },
  part: { label: "Marketplace Listing", bg: C.amberDim, fg: C.amber },
  garage: { label: "New in Garage", bg: "rgba(14,165,233,0.14)", fg: onDark ? "#7dd3fc" : "#0369a1" },
} as const;

export function KindChip({ kind, label }: { kind: keyof typeof KIND; label?: string | null }) {
  const { bg, fg, ...known } = KIND[kind];
  return <FeedPill label={label || known.label} bg={bg} fg={fg} />;
}
