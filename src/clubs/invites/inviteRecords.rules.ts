import { isRecord, list, numeric, record, text, texts, trimmed } from "@/lib/read";
import { clubCity } from "../clubs.rules";

/** The format of both club ids and member ids. */
export const CLUB_ID_RE = /^[A-Za-z0-9_-]{1,128}$/;
export const MAX_CLUB_INVITES = 20;

export type InvitePerson = {
  id: string;
  username: string | null;
  displayName: string;
  avatar: string | null;
  accountGone: string | null;
};

type Sent = { invitedBy: string; inviter: InvitePerson | null; createdAt: string | null };

/** An open invite that a club has sent. */
export type PendingClubInvite = Sent & {
  inviteeId: string;
  invitee: InvitePerson | null;
  notified: boolean;
  canRevoke: boolean;
  canResend: boolean;
  resendAvailableAt: string | null;
};

/** An invite that the viewer has received. Its club has no reach fields. */
export type IncomingClubInvite = Sent & { clubId: string; club: ReturnType<typeof readInvitingClub> };

/** The viewer's invite as part of a club's details. */
export type MyClubInvite = Sent & { expiresAt: string | null };

/** The people who can't be invited to a club. */
export type InviteRoster = { memberIds: string[]; invitedIds: string[]; restrictedIds: string[] };

export type AcceptResult = {
  status: "active" | "pending_payment" | "past_due";
  needsPayment: boolean;
  alreadyMember: boolean;
};

const isId = (value: unknown): value is string => CLUB_ID_RE.test(text(value));
const orNull = (value: unknown) => trimmed(value) || null;

function readPerson(value: unknown): InvitePerson | null {
  const { id, userId, username, displayName, name, avatar, accountGone } = record(value);
  const personId = trimmed(id) || trimmed(userId);
  const gone = orNull(accountGone);
  if (!personId) return null;
  return {
    id: personId,
    username: gone ? null : orNull(username),
    displayName: texts([displayName, name, username])[0] ?? "Member",
    avatar: gone ? null : orNull(avatar),
    accountGone: gone,
  };
}

function readSent(invite: unknown): Sent {
  const { invitedBy, inviter, createdAt } = record(invite);
  return { invitedBy: trimmed(invitedBy), inviter: readPerson(inviter), createdAt: orNull(createdAt) };
}

function readInvitingClub(id: string, value: unknown) {
  const { name, coverImage, regionCity, regionState, region, vehicleRestriction, official, ...club } = record(value);
  return {
    id,
    name: trimmed(name) || "A club",
    coverImage: orNull(coverImage),
    city: clubCity({ regionCity: trimmed(regionCity), regionState: trimmed(regionState), region: trimmed(region) }),
    memberCount: numeric(club.memberCount) ?? 0,
    monthlyFee: numeric(club.monthlyFee) ?? 0,
    oneTimeFee: numeric(club.oneTimeFee) ?? 0,
    ...(isRecord(vehicleRestriction) && { vehicleRestriction }),
    ...(official === true && { official }),
  };
}

export const parseClubPendingInvites = (body: unknown) =>
  list<PendingClubInvite>(record(body).invites, (invite) => {
    const inviteeId = trimmed(invite.inviteeId);
    if (!isId(inviteeId)) return null;
    return {
      ...readSent(invite),
      inviteeId,
      invitee: readPerson(invite.invitee),
      notified: invite.notified === true,
      canRevoke: invite.canRevoke === true,
      canResend: invite.canResend === true,
      resendAvailableAt: orNull(invite.resendAvailableAt),
    };
  });

export const parseMyClubInvites = (body: unknown) =>
  list<IncomingClubInvite>(record(body).invites, (invite) => {
    const clubId = trimmed(invite.clubId);
    return isId(clubId) ? { ...readSent(invite), clubId, club: readInvitingClub(clubId, invite.club) } : null;
  });

export function parseMyClubInvite(value: unknown): MyClubInvite | null {
  const sent = readSent(value);
  return isId(sent.invitedBy) ? { ...sent, expiresAt: orNull(record(value).expiresAt) } : null;
}

export function parseInviteRoster(body: unknown): InviteRoster {
  const ids = (value: unknown) => (Array.isArray(value) ? value.filter(isId) : []);
  const { memberIds, invitedIds, restrictedIds } = record(body);
  return { memberIds: ids(memberIds), invitedIds: ids(invitedIds), restrictedIds: ids(restrictedIds) };
}

export function parseAcceptResult(body: unknown): AcceptResult {
  const { status, needsPayment, alreadyMember } = record(body);
  const said = trimmed(status);
  return {
    status: said === "pending_payment" || said === "past_due" ? said : "active",
    needsPayment: needsPayment === true,
    alreadyMember: alreadyMember === true,
  };
}

export const clubInviteRequestBody = (userIds: unknown) => ({ userIds: [...new Set(texts(userIds).filter(isId))] });
