import Svg, { Path, SvgXml } from "react-native-svg";

export type GlyphProps = { d: string; size: number; fill?: string; stroke?: string; strokeWidth?: number };

/** A single path in a view box of 24 by 24 units. */
export const Glyph = ({ d, size, fill = "none", stroke, strokeWidth }: GlyphProps) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path d={d} fill={fill} stroke={stroke} strokeWidth={strokeWidth} strokeLinecap="round" strokeLinejoin="round" />
  </Svg>
);

/** An SVG from our own source, never from outside. */
export const Drawing = ({ xml, size }: { xml: string; size: number }) => (
  <SvgXml xml={xml} width={size} height={size} />
);
