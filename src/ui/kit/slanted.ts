import type { TextStyle } from "react-native";
import { isIos, isWeb } from "@/platform/device";
import { DISPLAY_FONT } from "../theme";

/** Android drops the skew of a transform. */
export const skews = isIos || isWeb;

/** The display font, leaning by 6°. Android has it as a font of its own, which `app.config.js` embeds. */
export const SLANTED: TextStyle = skews
  ? { fontFamily: DISPLAY_FONT, transform: [{ skewX: "-6deg" }] }
  : { fontFamily: "DisplaySlanted" };
