/** An upper-case tab in the display font, with a slanted underline. */
export const TROVA_TAB = {
  fontSize: 21,
  lineHeight: 27,
  letterSpacing: 1.26,
  paddingHorizontal: 10,
  paddingTop: 7,
  paddingBottom: 5,
  underlineHeight: 4,
  underlineInset: 8,
  underlineSkew: "-24deg",
} as const;
