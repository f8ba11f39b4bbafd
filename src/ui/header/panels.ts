import { Dimensions } from "react-native";
import { appWidthIn } from "../appWidth";

export const DRAWER_WIDTH = 274;
const FLING_VX = 0.5;

/** The notifications panel's width. Computed at each call, since a browser window can be resized. */
export const panelWidth = (appWidth = appWidthIn(Dimensions.get("window").width)) => Math.min(392, 0.88 * appWidth);

/** Whether a released drag moves the panel all the way. `distance` and `speed` are positive in the drag's direction. */
export const dragDecides = (distance: number, speed: number, width: number) => distance > width / 3 || speed > FLING_VX;
