import type { GlyphProps } from "./Drawing";

// Browsers render SVG natively. The phones' SVG library would add a tenth to the initial download.

export const Glyph = ({ d, size, fill = "none", stroke, strokeWidth }: GlyphProps) => (
  <svg aria-hidden width={size} height={size} viewBox="0 0 24 24" style={{ display: "block" }}>
    <path d={d} fill={fill} stroke={stroke} strokeWidth={strokeWidth} strokeLinecap="round" strokeLinejoin="round" />
  </svg>
);

export const Drawing = ({ xml, size }: { xml: string; size: number }) => (
  // biome-ignore lint/security/noDangerouslySetInnerHtml: a drawing of our own making
  <div aria-hidden style={{ width: size, height: size }} dangerouslySetInnerHTML={{ __html: xml }} />
);
