// Who may invite, and the texts of the invite screens, the invite card and their toasts.

import { lowered, numeric, trimmed } from "@/lib/read";
import { dotted } from "@/lib/text";
import { adminIdsOf, type MaybeClub, type MaybeMembership } from "../clubs.rules";
import { clubFees, clubHasDues } from "../dues.rules";
import { isActiveLeader } from "../ranks.rules";
import type {
  AcceptResult,
  IncomingClubInvite,
  InvitePerson,
  InviteRoster,
  MyClubInvite,
  PendingClubInvite,
} from "./inviteRecords.rules";

const HOUR_MS = 3_600_000;

export function canInviteToClub(club: MaybeClub, membership: MaybeMembership, userId?: string | null) {
  if (!club || !userId || (lowered(club.status) || "active") !== "active") return false;
  return adminIdsOf(club).includes(userId) || isActiveLeader(membership);
}

export const ROSTER_MARK_WORDS = { member: "Already a member", invited: "Invited", restricted: "Can't be invited" };

export function rosterMarkOf(userId: string | null | undefined, roster: InviteRoster | null | undefined) {
  if (!userId || !roster) return null;
  if (roster.memberIds.includes(userId)) return "member";
  if (roster.restrictedIds.includes(userId)) return "restricted";
  return roster.invitedIds.includes(userId) ? "invited" : null;
}

export function pendingInvitesButtonLabel(count: unknown) {
  const waiting = numeric(count) ?? 0;
  return waiting > 0 ? `Pending invites · ${waiting}` : "Pending invites";
}

const handleOf = (person: InvitePerson | null | undefined) => (person?.username ? `@${person.username}` : null);
const nameOf = (person: InvitePerson | null | undefined) => person?.displayName || handleOf(person);

export const inviterName = (person: InvitePerson | null | undefined) => (person?.accountGone ? null : nameOf(person));

export function pendingInviteSubline(invite: PendingClubInvite, me?: string | null) {
  const who = me && invite.invitedBy === me ? "you" : (nameOf(invite.inviter) ?? "a club admin");
  return dotted(handleOf(invite.invitee), `invited by ${who}`, !invite.notified && "not delivered yet");
}

export function resendState(invite: Pick<PendingClubInvite, "canResend" | "resendAvailableAt">, now = Date.now()) {
  if (!invite.canResend) return { show: false, ready: false, label: "" };
  const left = Date.parse(invite.resendAvailableAt ?? "") - now;
  return left > 0
    ? { show: true, ready: false, label: `Resend in ${Math.ceil(left / HOUR_MS)}h` }
    : { show: true, ready: true, label: "Resend" };
}

/** @public */
export function invitedByLine({ invitedBy, inviter }: Pick<MyClubInvite, "invitedBy" | "inviter">, me?: string | null) {
  if (me && invitedBy === me) return "Invited by you";
  const name = inviterName(inviter);
  return name ? `Invited by ${name}` : "Invited";
}

export function showClubInviteBanner(invite: MyClubInvite | null | undefined, status: unknown, now = Date.now()) {
  if (!invite?.invitedBy || Date.parse(invite.expiresAt ?? "") <= now) return false;
  return !["active", "past_due", "pending_payment"].includes(lowered(status));
}

export function invitedToJoinLine(invite: MyClubInvite | null | undefined, clubName: unknown) {
  const inviter = inviterName(invite?.inviter);
  const club = trimmed(clubName) || "this club";
  return inviter ? `${inviter} invited you to join ${club}` : `You're invited to join ${club}`;
}

export const acceptHint = (club: MaybeClub) =>
  clubHasDues(club)
    ? "You skip the application. This club has membership dues."
    : "Accept and you're a member straight away. No application.";

export function acceptedToast({ needsPayment, alreadyMember }: AcceptResult, clubName: unknown) {
  const club = trimmed(clubName) || "the club";
  if (needsPayment) return `You're approved for ${club}. Its membership dues aren't handled in the app yet.`;
  return alreadyMember ? `You're already in ${club}.` : `Welcome to ${club}!`;
}

export function myInviteSubline({ inviter, club }: IncomingClubInvite) {
  const name = inviterName(inviter);
  const { monthly, oneTime } = clubFees(club);
  const fee = oneTime > 0 ? `$${oneTime} entry fee` : monthly > 0 && `$${monthly}/mo`;
  return dotted(name ? `Invited by ${name}` : "You're invited", fee, club.city);
}

export const inviteSentTitle = (sent: number) => (sent === 1 ? "Invite sent" : `${sent} invites sent`);

export const inviteSentDetail = (sent: number) =>
  sent === 1
    ? "They’ll get a notification to join. Pending invites are on the Members page."
    : "Each of them gets a notification to join. Pending invites are on the Members page.";
