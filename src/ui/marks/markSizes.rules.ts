/** The result is rounded to half points. */
export const organizerFontSize = (size: number) => Math.max(8.5, Math.round(0.64 * size * 2) / 2);

/** The size of the badge after a club's name, from the name's font size. */
export function officialClubMarkSize(nameSize: unknown) {
  const size = Number(nameSize);
  return Math.max(10, Math.round(0.8 * (Number.isFinite(size) && size > 0 ? size : 15)));
}

export const officialClubMarkMargin = (markSize: number) => Math.max(3, Math.round(0.3 * markSize));
