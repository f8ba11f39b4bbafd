import { Glyph as Drawn } from "@/ui/kit/Drawing";
import { GLYPHS, type Glyph, NAV_BAR } from "./navBar";

type Props = { name: Glyph; color: string; active?: boolean; size?: number; strokeWidth?: number };

/** Hidden from screen readers, since the tab has a label. */
export function NavIcon({ name, color, active = false, size = NAV_BAR.iconSize, strokeWidth }: Props) {
  return (
    <Drawn
      d={GLYPHS[name]}
      size={size}
      stroke={color}
      strokeWidth={strokeWidth ?? (active ? NAV_BAR.strokeActive : NAV_BAR.strokeIdle)}
    />
  );
}
