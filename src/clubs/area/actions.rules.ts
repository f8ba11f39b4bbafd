// What a club's page offers the viewer: the primary button, the menu, and the texts for leaving.
import { trimmed } from "@/lib/read";
import type { MaybeClub } from "../clubs.rules";
import { clubFees } from "../dues.rules";
import type { JoinMode } from "../joining/joinMode.rules";
import type { ClubAlertCopy } from "../ranks.rules";
import { type ClubStanding, isInClub } from "../standing.rules";

export const OWNER_CANNOT_LEAVE = "OWNER_CANNOT_LEAVE";

export type ClubPrimaryAction = {
  kind: "signIn" | "chat" | "invite" | "status" | "requestToJoin";
  label: string;
  detail?: string;
};

export function clubPrimaryAction(standing: ClubStanding, invited: boolean, joinMode: JoinMode): ClubPrimaryAction {
  if (standing === "signedOut") return { kind: "signIn", label: "Sign in to join" };
  if (isInClub(standing)) return { kind: "chat", label: "Club chat" };
  if (invited) return { kind: "invite", label: "You’re invited" };
  if (standing === "applied")
    return { kind: "status", label: "Request sent", detail: "The club’s admins will review it." };
  if (standing === "duesPending")
    return { kind: "status", label: "Approved", detail: "Your membership starts once your dues are paid." };
  return { kind: "requestToJoin", label: joinMode === "open" ? "Join" : "Request to join" };
}

export const showFollowBeside = (followersEnabled: unknown, standing: ClubStanding, invited: boolean) =>
  followersEnabled === true && standing === "none" && !invited;

const MENU = [
  { key: "invite", label: "Invite members", icon: "person-add-outline", tone: null },
  { key: "host", label: "Host an event", icon: "calendar-outline", tone: null },
  { key: "share", label: "Share club", icon: "share-outline", tone: null },
  { key: "unfollow", label: "Unfollow club", icon: "eye-off-outline", tone: null },
  { key: "report", label: "Report club", icon: "flag-outline", tone: "danger" },
  { key: "ownerLeave", label: "Leaving the club", icon: "exit-outline", tone: null },
  { key: "leave", label: "Leave club", icon: "exit-outline", tone: "danger" },
] as const;

export type ClubMenuItem = (typeof MENU)[number];
export type ClubMenuKey = ClubMenuItem["key"];

type Viewer = { standing: ClubStanding } & Record<
  "isOwner" | "canInvite" | "canHost" | "runsClub" | "isFollowing",
  boolean
>;

export function clubMenuItems({ standing, isOwner, canInvite, canHost, runsClub, isFollowing }: Viewer) {
  const canLeave = isInClub(standing) || standing === "duesPending";
  const shown: Record<ClubMenuKey, boolean> = {
    invite: canInvite,
    host: canHost,
    share: true,
    unfollow: isFollowing && !isInClub(standing),
    report: !runsClub && !isOwner,
    ownerLeave: canLeave && isOwner,
    leave: canLeave && !isOwner,
  };
  return MENU.filter(({ key }) => shown[key]);
}

function leavingMeans(club: MaybeClub) {
  const { monthly, oneTime } = clubFees(club);
  if (monthly > 0)
    return "Your dues stop renewing. You keep access to the club until the end of the period you’ve paid for.";
  return oneTime > 0
    ? "You leave the club’s chats, feed and events. The entry fee isn’t refunded, and rejoining means paying it again."
    : "You leave the club’s chats, feed and events. You can ask to join again any time.";
}

export function leaveConfirmCopy(club: MaybeClub, standing: ClubStanding): ClubAlertCopy {
  const name = trimmed(club?.name) || "this club";
  if (standing !== "duesPending") return { title: `Leave ${name}?`, body: leavingMeans(club), confirm: "Leave" };
  return {
    title: `Cancel joining ${name}?`,
    body: "Your approval is dropped. You can ask to join again later.",
    confirm: "Cancel joining",
  };
}

export const ownerLeaveCopy = (name: unknown): ClubAlertCopy => ({
  title: "You own this club",
  body: `An owner can’t leave ${trimmed(name) || "this club"} — it would be left with nobody running it. To step away, disband it in Club settings, or contact support and we’ll hand it to another member.`,
  confirm: "Club settings",
});

export const leftToast = ({ immediate }: { immediate?: boolean }, name: unknown) =>
  immediate === false ? "Your membership ends at the close of this period" : `You left ${trimmed(name) || "the club"}`;
