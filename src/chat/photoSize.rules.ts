export const CHAT_PHOTO_MAX_EDGE = 1600;

/** The resize to apply before a photo is sent; null when it is small enough or its size isn't known. */
export function chatPhotoResize(width: unknown, height: unknown) {
  const w = Number(width) || 0;
  const h = Number(height) || 0;
  if (!w || !h || Math.max(w, h) <= CHAT_PHOTO_MAX_EDGE) return null;
  return w >= h ? { width: CHAT_PHOTO_MAX_EDGE } : { height: CHAT_PHOTO_MAX_EDGE };
}
