import { useStore } from "@/lib/store";
import { lazyComponent } from "@/ui/lazyComponent";
import { lastTrip } from "./lastTrip";

const TripRecap = lazyComponent(
  async () => (await import("./TripRecap")).TripRecap,
  () => null,
);

/** Rendered in the root layout, because a drive ends when its map closes. */
export function TripRecapHost() {
  const summary = useStore(lastTrip, (trip) => trip);
  return summary ? <TripRecap key={summary.startedAt} summary={summary} onClose={() => lastTrip.set(null)} /> : null;
}
