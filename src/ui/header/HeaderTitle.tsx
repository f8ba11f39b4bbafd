import type { TextProps } from "react-native";
import { Display } from "../kit/Display";

/** A screen's title, used by `Header` and by the stack's native header. */
export const HeaderTitle = (props: TextProps) => (
  <Display
    role="heading"
    aria-level={1}
    size={23}
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={0.8}
    maxFontSizeMultiplier={1}
    {...props}
  />
);
