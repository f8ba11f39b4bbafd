import { Dimensions } from "react-native";
import { appWidthIn } from "../appWidth";

export const DRAWER_WIDTH = 274;
const FLING_VX = 0.5;

/** The notifications panel's width; a browser's window may change. */
export const panelWidth = (appWidth = appWidthIn(Dimensions.get("window").width)) => Math.min(392, 0.88 * appWidth);

/** Whether a drag that ends so moves a panel all the way, in or out. Both count in the direction it would go. */
export const dragDecides = (distance: number, speed: number, width: number) => distance > width / 3 || speed > FLING_VX;
