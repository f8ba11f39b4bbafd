// Who may do what to whom in a club. The service checks again; these rules only decide what a screen offers.

import { hasAdminAccess } from "@/identity/staff.rules";
import { lowered, oneOf, text, trimmed } from "@/lib/read";
import { adminIdsOf, type MaybeClub, type MaybeMembership } from "./clubs.rules";

const RANK_ORDER = { owner: 3, admin: 2, moderator: 1, member: 0 };
export type ClubRank = keyof typeof RANK_ORDER;

export const LEADER_ROLES = ["owner", "admin", "moderator"] as const;
/** The owner's role can't be assigned, only transferred. */
export const ASSIGNABLE_ROLES = ["admin", "moderator", "member"] as const;
export type AssignableRole = (typeof ASSIGNABLE_ROLES)[number];

export const ROLE_CHOICE_LABELS = {
  admin: { label: "Admin", detail: "Runs the roster, events and chats with the owner." },
  moderator: { label: "Moderator", detail: "Keeps chats and posts tidy, invites people, hosts events." },
  member: { label: "Member", detail: "No leadership role." },
};

export const MEMBER_ACTION_ERRORS: Record<string, string> = {
  SELF: "You can't do that to yourself. To step away, leave the club.",
  NOT_ALLOWED: "You don't have permission to do that in this club.",
  NOT_A_MEMBER: "That person isn't a member of this club any more.",
  OWNER_PROTECTED: "The club's owner can't be demoted or removed.",
  TRANSFER_NEEDS_SUPPORT:
    "This club takes money (dues or paid events), so ownership can't move in the app yet: the payouts have to move with it. Contact support and we'll hand it over.",
  MEMBER_CHANGED: "Their membership just changed. Refresh and try again.",
  BILLING_UNREACHABLE: "Their club dues couldn't be stopped just now, so they weren't removed. Try again in a minute.",
  RATE_LIMITED: "That's a lot of club edits in an hour. Take a breather and try again shortly.",
};

export const isStaffGroups = (groups: unknown) => Array.isArray(groups) && hasAdminAccess(groups);

export const clubOwnerId = (club: MaybeClub) => text(club?.ownerId) || adminIdsOf(club)[0];

/** Members with a past-due payment keep their rank, but may not review, invite or host. */
export const isActiveLeader = (membership: MaybeMembership) =>
  lowered(membership?.status) === "active" && oneOf(LEADER_ROLES, lowered(membership?.role)) !== null;

export function memberRankOf(club: MaybeClub, member: { userId: string; role?: unknown }): ClubRank {
  const role = oneOf(LEADER_ROLES, lowered(member.role));
  if (member.userId === clubOwnerId(club) || role === "owner") return "owner";
  return adminIdsOf(club).includes(member.userId) ? "admin" : (role ?? "member");
}

/** Null for a viewer who is not in the club. */
export function viewerRankOf(club: MaybeClub, membership: MaybeMembership, userId?: string | null): ClubRank | null {
  if (!club || !userId) return null;
  const isActive = ["active", "past_due"].includes(lowered(membership?.status));
  const rank = memberRankOf(club, { userId, role: isActive ? membership?.role : null });
  return rank === "member" && !isActive ? null : rank;
}

export type MemberQuestion = {
  viewerRank: ClubRank | null;
  isStaff: boolean;
  /** Null when the person is not a member. */
  targetRank: ClubRank | null;
  currentRole?: unknown;
  self: boolean;
  hasProfile?: boolean;
};

function roleRefusal({ viewerRank, isStaff, targetRank, self }: MemberQuestion, role: AssignableRole) {
  if (self) return "SELF";
  if (!viewerRank && !isStaff) return "NOT_ALLOWED";
  if (!targetRank) return "NOT_A_MEMBER";
  if (targetRank === "owner") return "OWNER_PROTECTED";
  if (isStaff || viewerRank === "owner") return null;
  return viewerRank === "admin" && targetRank !== "admin" && role !== "admin" ? null : "NOT_ALLOWED";
}

/** The roles that the viewer may set, with the current one; none when there is nothing else to choose. */
export function roleChoicesFor(question: MemberQuestion): AssignableRole[] {
  const current = oneOf(ASSIGNABLE_ROLES, lowered(question.currentRole)) ?? "member";
  const choices = ASSIGNABLE_ROLES.filter((role) => role === current || !roleRefusal(question, role));
  return choices.length > 1 ? choices : [];
}

function canRemove({ viewerRank, isStaff, targetRank, self }: MemberQuestion) {
  if (self || !targetRank || targetRank === "owner") return false;
  const height = RANK_ORDER[viewerRank ?? "member"];
  return isStaff || (height >= RANK_ORDER.admin && height > RANK_ORDER[targetRank]);
}

export type MemberAction = "profile" | "role" | "transfer" | "remove";

export function memberActionsFor(question: MemberQuestion) {
  const { viewerRank, isStaff, targetRank, self, hasProfile } = question;
  const actions: MemberAction[] = hasProfile === false ? [] : ["profile"];
  if (self) return actions;
  if (roleChoicesFor(question).length > 0) actions.push("role");
  if (targetRank && targetRank !== "owner" && (isStaff || viewerRank === "owner")) actions.push("transfer");
  if (canRemove(question)) actions.push("remove");
  return actions;
}

export type ClubAlertCopy = { title: string; body: string; confirm: string };

const memberName = (name: unknown) => trimmed(name) || "this member";
const clubNameOf = (name: unknown) => trimmed(name) || "the club";

export const removeConfirmCopy = (name: unknown, clubName?: unknown, clubHasDues = false): ClubAlertCopy => ({
  title: `Remove ${memberName(name)}?`,
  body: [
    `They leave ${clubNameOf(clubName)} now: its chats, posts and events.`,
    clubHasDues ? " If they pay monthly dues, billing stops today; nothing is refunded." : "",
    " They can ask to join again, or you can invite them back. They're told, with your reason if you give one.",
  ].join(""),
  confirm: "Remove",
});

export const transferConfirmCopy = (name: unknown, clubName?: unknown): ClubAlertCopy => ({
  title: `Make ${memberName(name)} the owner?`,
  body: `${memberName(name)} will own ${clubNameOf(clubName)}: its settings, roster and leadership. You stay on as an admin. Only they can hand it back.`,
  confirm: "Make owner",
});

export function roleChangedToast(name: unknown, role: string) {
  if (role === "member") return `${memberName(name)} is a member now`;
  return `${memberName(name)} is now ${role === "admin" ? "an admin" : "a moderator"}`;
}
