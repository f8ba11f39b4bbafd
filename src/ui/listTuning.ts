/** For lists with many photos: renders few rows at a time, so that scrolling stays smooth. */
export const PHOTO_LIST_PROPS = {
  initialNumToRender: 4,
  maxToRenderPerBatch: 4,
  windowSize: 7,
  updateCellsBatchingPeriod: 50,
};

/** Only Android may remove clipped rows. On other platforms they reappear blank. */
export const clipSubviewsFor = (platform: string) => platform === "android";
