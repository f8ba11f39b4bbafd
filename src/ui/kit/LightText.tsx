import type { ComponentType } from "react";
import { Text, type TextProps } from "react-native";

export type LightTextProps = Pick<TextProps, "style" | "numberOfLines" | "maxFontSizeMultiplier"> & {
  children?: string | number | null;
};

/** To a Text what a Box is to a View: it takes no touches, isn't measured, and neither holds nor stands in a text. */
export const LightText = Text as ComponentType<LightTextProps>;
