import { useWindowDimensions } from "react-native";

/** Below this, badges would leave a name two letters. */
const NARROW = 360;

/**
 * Whether badges go beside a name that shares its line with other things: not on small phones, nor with large text.
 * `taken`: the width of what is there beyond the usual.
 */
export function useRoomForBadges(taken = 0) {
  const { width, fontScale } = useWindowDimensions();
  return width / Math.max(1, fontScale || 1) - taken >= NARROW;
}
