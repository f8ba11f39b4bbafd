let dirty = false;

/** Call it after changing content that the feed shows: Home then reloads when it is next opened. */
export function markFeedDirty() {
  dirty = true;
}

export function takeFeedDirty() {
  const was = dirty;
  dirty = false;
  return was;
}
