import Svg, { Path } from "react-native-svg";
import { GLYPHS, type Glyph, NAV_BAR } from "./navBar";

type Props = { name: Glyph; color: string; active?: boolean; size?: number; strokeWidth?: number };

/** The tab's label speaks for it. */
export function NavIcon({ name, color, active = false, size = NAV_BAR.iconSize, strokeWidth }: Props) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" aria-hidden>
      <Path
        d={GLYPHS[name]}
        stroke={color}
        strokeWidth={strokeWidth ?? (active ? NAV_BAR.strokeActive : NAV_BAR.strokeIdle)}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
