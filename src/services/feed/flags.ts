import { withTimeout } from "@/lib/deadline";
import { listBlocked } from "../users/blocks";
import { type InteractionRef, listMyInteractions } from "../users/interactions";
import { listSaves } from "../users/saves";
import { type ContentFlags, EMPTY_FLAGS, flagKey } from "./flags.rules";

/** The feed waits for these flags, so a service that doesn't respond must not hold it up for long. */
const DEADLINE_MS = 15_000;

const keysOf = (refs: InteractionRef[]) =>
  new Set(refs.map(({ contentType, contentId }) => flagKey(contentType, contentId)));

async function blockedIds() {
  const accounts = await listBlocked();
  return new Set(accounts.map(({ userId }) => userId));
}

/** Never fails: a part that can't be read keeps its value from `held`, so that hidden items stay hidden. */
export async function fetchMyFlags(held = EMPTY_FLAGS): Promise<ContentFlags> {
  const read = (part: keyof ContentFlags, asked: Promise<Set<string>>) =>
    withTimeout(DEADLINE_MS, asked).catch(() => held[part]);
  const [blocked, saved, hidden] = await Promise.all([
    read("blocked", blockedIds()),
    read("saved", listSaves().then(keysOf)),
    read("hidden", listMyInteractions("hide").then(keysOf)),
  ]);
  return { blocked, saved, hidden };
}
