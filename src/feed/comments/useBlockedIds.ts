import { memberStore } from "@/lib/memberCache";
import { useStore } from "@/lib/store";
import { latestBlock, listBlocked } from "@/services/blocks";

/** As they were last read, for when they can't be. */
const known = memberStore<ReadonlySet<string>>(new Set());

/** Read them with the comments, so that nothing flashes up. It never fails. */
export async function readBlockedIds() {
  const found = await listBlocked().catch(() => null);
  if (found) known.set(new Set(found.map(({ userId }) => userId)));
}

/** The members whose comments aren't shown, also those blocked just now. */
export function useBlockedIds() {
  const ids = useStore(known, (all) => all);
  const latest = useStore(latestBlock, (change) => change);
  if (!latest?.blocked || ids.has(latest.userId)) return ids;
  return new Set([...ids, latest.userId]);
}
