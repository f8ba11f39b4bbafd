import { Dimensions, useWindowDimensions } from "react-native";
import { isWeb } from "@/platform/device";

/** In a wider browser window the app is a centred column of this width, which `public/index.html` gives it. */
export const COLUMN_WIDTH = 480;

export const appWidthIn = (windowWidth: number) => (isWeb ? Math.min(windowWidth, COLUMN_WIDTH) : windowWidth);

/** The app's left edge in the window. Touch positions are relative to the window. */
export function appLeft() {
  const { width } = Dimensions.get("window");
  return (width - appWidthIn(width)) / 2;
}

/** The width of a screen. Use it in place of the window's width. */
export const useAppWidth = () => appWidthIn(useWindowDimensions().width);

/** On narrow screens, four buttons in a row need smaller padding. */
export const useIsNarrow = () => useAppWidth() < 360;
