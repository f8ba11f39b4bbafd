import type { ComponentType } from "react";
import { View, type ViewProps } from "react-native";

export type LightViewProps = Pick<
  ViewProps,
  "children" | "style" | "accessible" | "collapsable" | "role" | "aria-label" | "aria-hidden" | "testID"
>;

/**
 * A View that a browser renders in a fraction of the time, for items that lists repeat many times. It takes no touches
 * and isn't measured.
 */
export const LightView: ComponentType<LightViewProps> = View;
