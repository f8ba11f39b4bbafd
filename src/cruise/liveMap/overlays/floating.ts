import type { ViewStyle } from "react-native";
import { radius } from "@/ui/kit/metrics";
import { C } from "@/ui/theme";

/** The shared style of everything that floats over the map. */
export const floating: ViewStyle = {
  borderRadius: radius.card,
  borderWidth: 1,
  borderColor: C.border,
  backgroundColor: C.card,
};
