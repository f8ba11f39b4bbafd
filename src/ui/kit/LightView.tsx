import type { ComponentType } from "react";
import { View, type ViewProps } from "react-native";

export type LightViewProps = Pick<
  ViewProps,
  "children" | "style" | "accessible" | "collapsable" | "role" | "aria-label" | "aria-hidden" | "testID"
>;

/**
 * A View that takes no touches and isn't measured. A browser draws it in a fraction of the time: for what lists
 * repeat many times.
 */
export const LightView: ComponentType<LightViewProps> = View;
