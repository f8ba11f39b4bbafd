import type { ComponentType } from "react";
import { Text, type TextProps } from "react-native";

export type LightTextProps = Pick<TextProps, "style" | "numberOfLines" | "maxFontSizeMultiplier"> & {
  children?: string | number | null;
};

/**
 * A Text that a browser renders faster, for items that lists repeat many times. It takes no touches, isn't measured,
 * and can neither contain other texts nor be nested in one.
 */
export const LightText = Text as ComponentType<LightTextProps>;
