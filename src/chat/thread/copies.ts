import type { ThreadCore } from "./core";

// A tapped push can open a chat again while it is already open below other screens.

/** The cores of all mounted threads, the newest last. */
const mounted = new Set<ThreadCore>();

const otherCopy = ({ adapter }: ThreadCore) =>
  [...mounted].findLast(({ adapter: { threadId, me } }) => threadId === adapter.threadId && me === adapter.me);

function copyWriting(from: ThreadCore, to: ThreadCore) {
  const { draft, replyingTo } = from.get();
  to.set({ draft, replyingTo });
}

/**
 * Takes over the half-written message of the thread's other copy, unless an edit is open there. Call the returned
 * function on mount, and its result on unmount: it gives the message back, or empties the other copy's field after a
 * send.
 */
export function shareWriting(core: ThreadCore) {
  const found = otherCopy(core);
  const other = found?.get().editing ? undefined : found;
  if (other) copyWriting(other, core);
  return () => {
    mounted.add(core);
    return () => {
      mounted.delete(core);
      if (other) copyWriting(core, other);
    };
  };
}
