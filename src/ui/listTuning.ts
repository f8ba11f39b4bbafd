/** For lists full of photos: few rows at once, so that scrolling stays smooth while they are made. */
export const PHOTO_LIST_PROPS = {
  initialNumToRender: 4,
  maxToRenderPerBatch: 4,
  windowSize: 7,
  updateCellsBatchingPeriod: 50,
};

/** Elsewhere, rows that a list clips come back blank. */
export const clipSubviewsFor = (platform: string) => platform === "android";
