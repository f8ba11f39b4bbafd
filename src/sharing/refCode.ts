import { withTimeout } from "@/lib/deadline";
import { memberCache } from "@/lib/memberCache";
import { getMe } from "@/services/users/me";

const LONGEST_WAIT_MS = 2500;

const known = memberCache<string | null>();

/**
 * The referral code that is added to shared links: the member's username. Null if it isn't available within a short
 * time.
 */
export async function myRefCode(sub: string | null | undefined) {
  if (!sub) return null;
  if (!known.has(sub)) {
    const me = await withTimeout(LONGEST_WAIT_MS, getMe()).catch(() => null);
    if (me?.id !== sub) return null; // the account may have changed meanwhile
    known.set(sub, me.username || null);
  }
  return known.get(sub) ?? null;
}
