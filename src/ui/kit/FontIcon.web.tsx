import { addFont } from "@/platform/fonts.web";
import type { FontIconProps } from "./FontIcon";

// A release build contains only the glyphs used in the source: see scripts/web/usedIcons.js.
export const ICON_FONT: number = __DEV__
  ? require("@assets/fonts/ionicons.ttf")
  : require("@assets/fonts/used/icons.ttf");
const CODES: Record<string, number> = __DEV__
  ? require("@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json")
  : require("@assets/fonts/used/codes.json");

addFont("ionicons", ICON_FONT);

export function FontIcon({ name, size, color }: FontIconProps) {
  const code = CODES[name];
  if (!code) console.error(`The icon "${name}" isn't in this build: write its name out in full.`);
  return (
    <span style={{ font: `${size}px/${size}px ionicons`, color, userSelect: "none" }}>
      {code ? String.fromCodePoint(code) : null}
    </span>
  );
}
