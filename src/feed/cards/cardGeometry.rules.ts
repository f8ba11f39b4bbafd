import { countOf } from "@/lib/read";
// The parts of a feed card have fixed heights, so that a list knows a card's height before rendering it.

export const FEED_MEDIA_ASPECT = 4 / 3;
export const FEED_MEDIA_INSET = 14;
export const FEED_MEDIA_RADIUS = 12;
export const FEED_THUMB_SIZE = 56;
export const FEED_THUMB_GAP = 8;
export const FEED_STRIP_GAP = 8;
export const FEED_THUMB_BORDER = 2;
export const FEED_MEDIA_PAD_BOTTOM = 12;
export const FEED_CARD_BORDER = 1;
export const FEED_HEADER_HEIGHT = 58;
export const FEED_TITLE_LINES = 1;
export const FEED_BODY_LINES = 2;
export const FEED_TITLE_LINE_HEIGHT = 20;
export const FEED_BODY_LINE_HEIGHT = 20;
export const FEED_TEXT_PAD_TOP = 10;
export const FEED_TEXT_PAD_BOTTOM = 8;
export const FEED_FOOTER_HEIGHT = 44;
export const FEED_CHIP_ROW_HEIGHT = 24;
export const FEED_PRODUCT_INFO_HEIGHT = 56;
export const FEED_PRODUCT_BUTTON_HEIGHT = 32;

export const hasThumbStrip = (photos: unknown) => countOf(photos) > 1;

/** "2 / 5" for several photos; null for a single one. */
export function mediaCounterLabel(index: number, photos: unknown) {
  if (!hasThumbStrip(photos)) return null;
  const total = countOf(photos);
  return `${Math.min(countOf(index), total - 1) + 1} / ${total}`;
}

export const feedHeroWidth = (width: number) => Math.max(0, width - 2 * FEED_CARD_BORDER - 2 * FEED_MEDIA_INSET);
export const feedHeroHeight = (width: number) => feedHeroWidth(width) / FEED_MEDIA_ASPECT;
export const feedStripHeight = (photos: unknown) => (hasThumbStrip(photos) ? FEED_STRIP_GAP + FEED_THUMB_SIZE : 0);
export const feedMediaHeight = (width: number, photos: unknown = 1) =>
  feedHeroHeight(width) + feedStripHeight(photos) + FEED_MEDIA_PAD_BOTTOM;
export const feedProductMediaHeight = (width: number) =>
  feedHeroHeight(width) + FEED_PRODUCT_INFO_HEIGHT + FEED_MEDIA_PAD_BOTTOM;

/** The height of the text on cards without photos, which depends on its lines. */
export const feedCaptionHeight = (lines: unknown = FEED_BODY_LINES) =>
  FEED_TEXT_PAD_TOP +
  FEED_TITLE_LINES * FEED_TITLE_LINE_HEIGHT +
  Math.min(FEED_BODY_LINES, countOf(lines)) * FEED_BODY_LINE_HEIGHT +
  FEED_TEXT_PAD_BOTTOM;

/** The height of the text on cards with photos, which is always the same. */
export const FEED_TEXT_BLOCK_HEIGHT = feedCaptionHeight();

type Options = { bodyLines?: number | null; chips?: boolean };

export function feedCardSlots(width: number, photos: unknown = 1, { bodyLines, chips }: Options = {}) {
  const frame = { border: 2 * FEED_CARD_BORDER, header: FEED_HEADER_HEIGHT, footer: FEED_FOOTER_HEIGHT };
  if (countOf(photos)) return { ...frame, text: FEED_TEXT_BLOCK_HEIGHT, media: feedMediaHeight(width, photos) };
  return {
    ...frame,
    text: feedCaptionHeight(bodyLines ?? FEED_BODY_LINES),
    media: chips ? FEED_CHIP_ROW_HEIGHT + FEED_MEDIA_PAD_BOTTOM : 0,
  };
}

export function feedCardHeight(width: number, photos: unknown = 1, options?: Options) {
  const { border, header, text, media, footer } = feedCardSlots(width, photos, options);
  return border + header + text + media + footer;
}

export const feedProductCardHeight = (width: number) =>
  2 * FEED_CARD_BORDER +
  FEED_HEADER_HEIGHT +
  FEED_TEXT_BLOCK_HEIGHT +
  feedProductMediaHeight(width) +
  FEED_FOOTER_HEIGHT;
