import type { TextStyle } from "react-native";
import { isAndroid } from "@/platform/device";
import { DISPLAY_FONT } from "../theme";

/**
 * The display font, slanted by 6°. Android ignores `skewX`, so there it is a separate font file, which `app.config.js`
 * embeds.
 */
export const SLANTED: TextStyle = isAndroid
  ? { fontFamily: "DisplaySlanted" }
  : { fontFamily: DISPLAY_FONT, transform: [{ skewX: "-6deg" }] };
