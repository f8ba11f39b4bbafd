import { activeSub } from "@/identity/auth";
import { memberCache } from "@/lib/memberCache";
import { isRecent } from "@/lib/numbers";
import { list, record } from "@/lib/read";
import { withQuery } from "@/lib/url";
import {
  type AttendedEntry,
  attendedBreakdownOf,
  attendedCountOf,
  mergeAttended,
} from "@/meets/attended/attended.rules";
import { readMeet } from "@/meets/meet.rules";
import { meetsRequest } from "./request";

const readOf = async (path: string, userId: string) =>
  (await meetsRequest(withQuery(path, { userId }), { required: false })).data;

export const listAttendedMeets = async () => list(record((await meetsRequest("/attended")).data).meets, readMeet);

export const getAttendedCount = async (userId: string) => attendedCountOf(await readOf("/attended/count", userId));

export const getAttendedBreakdown = async (userId: string) =>
  attendedBreakdownOf(await readOf("/attended/breakdown", userId));

const CACHE_MS = 60_000;
const cache = memberCache<{ at: number; entries: AttendedEntry[] }>();

/** Fails only when both requests do. When one fails, the other's result is returned but not cached. */
export async function loadAttendedEntries(userId: string, { fresh = true } = {}) {
  const held = cache.get(userId);
  if (!fresh && held && isRecent(held.at, CACHE_MS, Date.now())) return held.entries;

  const [own, breakdown] = await Promise.allSettled([listAttendedMeets(), getAttendedBreakdown(userId)]);
  if (own.status === "rejected" && breakdown.status === "rejected") throw own.reason;
  const meets = own.status === "fulfilled" ? own.value : null;
  const rows = breakdown.status === "fulfilled" ? breakdown.value.meets : null;
  const entries = mergeAttended(rows ?? [], meets ?? []);
  if (meets && rows && activeSub() === userId) cache.set(userId, { at: Date.now(), entries });
  else cache.delete(userId);
  return entries;
}
