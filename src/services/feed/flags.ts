import { listBlocked } from "../blocks";
import { listMyInteractions } from "../users/interactions";
import { type ContentFlags, EMPTY_FLAGS, flagKey } from "./flags.rules";

const keysOf = (type: string) =>
  listMyInteractions(type).then((all) => new Set(all.map((one) => flagKey(one.contentType, one.contentId))));

/** Never fails: a part that can't be read stays as it was in `held`, so that what is hidden stays hidden. */
export async function fetchMyFlags(held = EMPTY_FLAGS): Promise<ContentFlags> {
  const [blocked, saved, hidden] = await Promise.all([
    listBlocked().then(
      (accounts) => new Set(accounts.map(({ userId }) => userId).filter(Boolean)),
      () => held.blocked,
    ),
    keysOf("bookmark").catch(() => held.saved),
    keysOf("hide").catch(() => held.hidden),
  ]);
  return { blocked, saved, hidden };
}
