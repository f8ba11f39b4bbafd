import { withTimeout } from "@/lib/deadline";
import { memberCache } from "@/lib/memberCache";
import { getMe } from "@/services/users/me";

const LONGEST_WAIT_MS = 2500;

const known = memberCache<string | null>();

/** The code that tells who sent a link: the member's username. Nobody waits long for it. */
export async function myRefCode(sub: string | null | undefined) {
  if (!sub) return null;
  if (!known.has(sub)) {
    const me = await withTimeout(LONGEST_WAIT_MS, getMe()).catch(() => null);
    if (me?.id !== sub) return null; // the account may have changed meanwhile
    known.set(sub, me.username || null);
  }
  return known.get(sub) ?? null;
}
