import { Dimensions, useWindowDimensions } from "react-native";
import { isWeb } from "@/platform/device";

/** In a wider browser window the app is a centred column of this width. */
export const COLUMN_WIDTH = 480;

export const appWidthIn = (windowWidth: number) => (isWeb ? Math.min(windowWidth, COLUMN_WIDTH) : windowWidth);

/** Where the app begins in the window, which touches are measured from. */
export function appLeft() {
  const { width } = Dimensions.get("window");
  return (width - appWidthIn(width)) / 2;
}

/** The width that screens have. Use it instead of the window's. */
export const useAppWidth = () => appWidthIn(useWindowDimensions().width);
