import { Icon } from "@/ui/kit/Icon";
import { C } from "@/ui/theme";
import { InfoRow } from "./InfoRow";
import type { PlaceView } from "./place.rules";

type Props = { place: PlaceView; title?: string; sub?: string; onDirections: () => void };

/** `title` and `sub` replace the venue and the address, but not the text for a hidden place. */
export function PlaceRow({ place, title, sub, onDirections }: Props) {
  if (place.locked) return <InfoRow icon="lock-closed-outline" title={place.locked.title} sub={place.locked.line} />;
  return (
    <InfoRow
      icon="location-outline"
      title={title ?? (place.venue || "Location TBA")}
      sub={sub ?? (place.address || place.line)}
      onPress={place.point ? onDirections : undefined}
      right={place.point ? <Icon name="navigate-outline" size={18} color={C.orange} /> : null}
    />
  );
}
