import type { GlyphProps } from "./Drawing";

// A browser draws these by itself: the phone's library would be a tenth of what it loads first.

export const Glyph = ({ d, size, fill = "none", stroke, strokeWidth }: GlyphProps) => (
  <svg aria-hidden width={size} height={size} viewBox="0 0 24 24" style={{ display: "block" }}>
    <path d={d} fill={fill} stroke={stroke} strokeWidth={strokeWidth} strokeLinecap="round" strokeLinejoin="round" />
  </svg>
);

export const Drawing = ({ xml, size }: { xml: string; size: number }) => (
  // biome-ignore lint/security/noDangerouslySetInnerHtml: a drawing of our own making
  <div aria-hidden style={{ width: size, height: size }} dangerouslySetInnerHTML={{ __html: xml }} />
);
