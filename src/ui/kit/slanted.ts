import type { TextStyle } from "react-native";
import { isAndroid } from "@/platform/device";
import { DISPLAY_FONT } from "../theme";

/** The display font, leaning by 6°. Android drops a skew, so there it is a font of its own, which `app.config.js` embeds. */
export const SLANTED: TextStyle = isAndroid
  ? { fontFamily: "DisplaySlanted" }
  : { fontFamily: DISPLAY_FONT, transform: [{ skewX: "-6deg" }] };
