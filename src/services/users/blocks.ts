import { activeSub } from "@/identity/auth";
import type { ActionSignal } from "@/lib/deadline";
import { memberStore } from "@/lib/memberCache";
import { list, text } from "@/lib/read";
import { moderationRequest } from "../moderation/request";

export type BlockedAccount = { userId: string; name: string; username: string | null; avatar: string | null };

const NAMELESS = "Blocked account";

/** The latest block or unblock, so that lists loaded before it can update. */
export const latestBlock = memberStore<{ userId: string; blocked: boolean } | null>(null);

const NOBODY: ReadonlySet<string> = new Set();

/** The ids of blocked members: the last loaded list with later changes applied. It is kept when loading fails. */
export const blockedIds = memberStore(NOBODY);

/** `blocked` false lifts the block. */
export async function setBlocked(targetUserId: string, blocked: boolean, signal?: ActionSignal) {
  const viewer = activeSub();
  const body = { targetUserId, blocked };
  await moderationRequest("/messages/users/block", { method: "POST", body, signal, fresh: true });
  // Another account may be active by now, with its own lists.
  if (activeSub() !== viewer) return;
  const others = [...blockedIds.get()].filter((id) => id !== targetUserId);
  blockedIds.set(new Set(blocked ? [...others, targetUserId] : others));
  latestBlock.set({ userId: targetUserId, blocked });
}

export async function listBlocked(): Promise<BlockedAccount[]> {
  const viewer = activeSub();
  const change = latestBlock.get();
  const accounts = await readBlocked();
  if (activeSub() !== viewer) return accounts;
  if (latestBlock.get() !== change) return listBlocked(); // the response may lack the latest change
  const ids = new Set(accounts.map(({ userId }) => userId));
  // The same ids keep the same set, so that nothing is re-rendered.
  const known = blockedIds.get();
  if (ids.size !== known.size || [...ids].some((id) => !known.has(id))) blockedIds.set(ids);
  return accounts;
}

async function readBlocked(): Promise<BlockedAccount[]> {
  const { blocked, blockedUserIds } = await moderationRequest("/messages/users/blocked");
  // Older responses hold only the ids.
  const ids = Array.isArray(blockedUserIds) ? blockedUserIds.map((userId) => ({ userId })) : [];
  return list(Array.isArray(blocked) ? blocked : ids, ({ userId, name, username, avatar }) => {
    const id = String(userId ?? "");
    if (!id) return null;
    return { userId: id, name: text(name) || NAMELESS, username: text(username) || null, avatar: text(avatar) || null };
  });
}
