import { Dimensions } from "react-native";

export const DRAWER_WIDTH = 274;

/** The notifications panel's width; a browser's window may change. */
export const panelWidth = (windowWidth = Dimensions.get("window").width) => Math.min(392, 0.88 * windowWidth);
