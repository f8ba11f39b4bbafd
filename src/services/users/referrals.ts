import { list, text } from "@/lib/read";
import { authedRaw } from "../client";

/** The people who joined with the member's link. */
export async function getMyReferrals() {
  const { referrals, data } = await authedRaw("/me/referrals");
  return list(referrals ?? data, ({ id, username, displayName, avatar, createdAt }) => ({
    id: text(id),
    username: text(username),
    name: text(displayName) || text(username) || "Member",
    avatar: text(avatar) || null,
    joinedAt: text(createdAt),
  }));
}

export type Referral = Awaited<ReturnType<typeof getMyReferrals>>[number];
