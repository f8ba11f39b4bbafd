import { Badge } from "@/ui/kit/Badge";
import { C } from "@/ui/theme";
import type { MaybeMeet } from "../meet.rules";
import { busyChipText, busyOf, liveHereOf } from "./busy.rules";

/** Shows how busy a meet is, on the photo of its card. */
export function BusyBadge({ meet }: { meet: MaybeMeet }) {
  const busy = busyOf(meet);
  const words = busyChipText(busy);
  if (!words) return null;
  const live = liveHereOf(busy) !== null;
  return <Badge label={words.toUpperCase()} bg={live ? C.orange : `${C.page}DD`} fg={live ? C.onImage : C.fg} />;
}
