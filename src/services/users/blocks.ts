import { activeSub } from "@/identity/auth";
import { memberStore } from "@/lib/memberCache";
import { list, text } from "@/lib/read";
import { moderationRequest } from "../moderation/request";

export type BlockedAccount = { userId: string; name: string; username: string | null; avatar: string | null };

const NAMELESS = "Blocked account";

/** The latest block or unblock, so that lists loaded before it can update. */
export const latestBlock = memberStore<{ userId: string; blocked: boolean } | null>(null);

/** `blocked` false lifts the block. */
export async function setBlocked(targetUserId: string, blocked: boolean, signal?: AbortSignal) {
  const viewer = activeSub();
  const body = { targetUserId, blocked };
  await moderationRequest("/messages/users/block", { method: "POST", body, signal, fresh: true });
  // Another account may be active by now, with its own lists.
  if (activeSub() === viewer) latestBlock.set({ userId: targetUserId, blocked });
}

export async function listBlocked(): Promise<BlockedAccount[]> {
  const { blocked, blockedUserIds } = await moderationRequest("/messages/users/blocked");
  // Older responses hold only the ids.
  const ids = Array.isArray(blockedUserIds) ? blockedUserIds.map((userId) => ({ userId })) : [];
  return list(Array.isArray(blocked) ? blocked : ids, ({ userId, name, username, avatar }) => {
    const id = String(userId ?? "");
    if (!id) return null;
    return { userId: id, name: text(name) || NAMELESS, username: text(username) || null, avatar: text(avatar) || null };
  });
}
