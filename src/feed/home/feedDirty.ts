let dirty = false;

/** Whoever changes what the feed shows calls this: Home loads anew the next time it is looked at. */
export function markFeedDirty() {
  dirty = true;
}

export function takeFeedDirty() {
  const was = dirty;
  dirty = false;
  return was;
}
