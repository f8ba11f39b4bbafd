import { useWindowDimensions } from "react-native";
import { isWeb } from "@/platform/device";

/** In a wider browser window the app is a centred column of this width. */
export const COLUMN_WIDTH = 480;

export const appWidthIn = (windowWidth: number) => (isWeb ? Math.min(windowWidth, COLUMN_WIDTH) : windowWidth);

/** The width that screens have. Use it instead of the window's. */
export const useAppWidth = () => appWidthIn(useWindowDimensions().width);
