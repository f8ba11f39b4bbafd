import { withTimeout } from "@/lib/deadline";
import { listBlocked } from "../users/blocks";
import { listMyInteractions } from "../users/interactions";
import { type ContentFlags, EMPTY_FLAGS, flagKey } from "./flags.rules";

/** The feed waits for these flags, so a service that doesn't respond must not hold it up for long. */
const DEADLINE_MS = 15_000;

async function keysOf(type: string) {
  const all = await listMyInteractions(type);
  return new Set(all.map(({ contentType, contentId }) => flagKey(contentType, contentId)));
}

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
    read("saved", keysOf("bookmark")),
    read("hidden", keysOf("hide")),
  ]);
  return { blocked, saved, hidden };
}
