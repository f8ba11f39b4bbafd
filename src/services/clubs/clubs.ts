import { type Club, type ClubMembership, readMembership } from "@/clubs/clubs.rules";
import { type MyClubInvite, parseMyClubInvite } from "@/clubs/invites/inviteRecords.rules";
import { isActiveLeader } from "@/clubs/ranks.rules";
import type { ClubScope } from "@/clubs/reach/reach.rules";
import { clubStanding } from "@/clubs/standing.rules";
import { activeSub } from "@/identity/auth";
import type { ActionSignal } from "@/lib/deadline";
import { isGone, ServiceError } from "@/lib/errors";
import { memberCache } from "@/lib/memberCache";
import { isRecord, list, record } from "@/lib/read";
import { withQuery } from "@/lib/url";
import { clubPath, clubsRequest, fieldOf, parse, sendToClubs, withId } from "./request";

/** A club, and the viewer's relation to it. */
export type ClubDetail = {
  club: Club | null;
  /** False for a member who is past due. */
  isMember: boolean;
  applied: boolean;
  canHost: boolean;
  isFollowing: boolean;
  membership: ClubMembership | null;
  myInvite: MyClubInvite | null;
};

const clubs = memberCache<Club>();
const details = memberCache<{ memberId: string | null; detail: ClubDetail }>();

export const readClub = (value: unknown): Club | null => withId(value, "description", "about", "logoUrl");

/** Lets the club's page render before its own request ends. */
export function cacheClub(club: Club) {
  if (club.id) clubs.set(club.id, club);
}

export const getCachedClub = (clubId: string) => clubs.get(clubId);

export function getCachedClubDetail(clubId: string) {
  const held = details.get(clubId);
  return held?.memberId === activeSub() ? held?.detail : undefined;
}

export async function browseClubs(scope?: ClubScope) {
  const askedBy = activeSub();
  const body = await clubsRequest(withQuery("/clubs", { scope }));
  const found = list(fieldOf(body, "clubs") ?? body.data, readClub);
  // A club's `inRange` and `distanceKm` depend on the account that made the request.
  if (askedBy === activeSub()) found.forEach(cacheClub);
  return { clubs: found, needsHomeArea: body.needsHomeArea === true };
}

/** @public */
export const listClubs = async () => (await browseClubs()).clubs;

export async function getClub(clubId: string): Promise<ClubDetail> {
  const askedBy = activeSub();
  const body = await clubsRequest(clubPath(clubId)).catch((error) => {
    if (isGone(error)) {
      clubs.delete(clubId);
      details.delete(clubId);
    }
    throw error;
  });
  const sent = fieldOf(body, "membership");
  const membership = isRecord(sent) ? readMembership(sent) : null;
  const standing = clubStanding(true, membership);
  const detail = {
    club: readClub(fieldOf(body, "club")),
    isMember: standing === "member",
    applied: standing === "applied",
    canHost: isActiveLeader(membership),
    isFollowing: fieldOf(body, "isFollowing") === true,
    membership,
    myInvite: parseMyClubInvite(fieldOf(body, "myInvite")),
  };
  if (detail.club && askedBy === activeSub()) {
    cacheClub(detail.club);
    details.set(clubId, { memberId: askedBy, detail });
  }
  return detail;
}

export async function createClub(fields: object, signal?: ActionSignal) {
  const answer = await sendToClubs("/clubs", { required: true, method: "POST", body: fields, signal });
  const body = parse(answer, "Could not create that club");
  const made = withId({ id: record(body.club).id ?? fieldOf(body, "id") });
  if (!made) throw new ServiceError("The club was created but came back without an id.", answer.status, "NO_ID");
  return { id: made.id };
}

export async function updateClub(clubId: string, patch: object, signal?: ActionSignal) {
  const answer = await sendToClubs(clubPath(clubId), { required: true, method: "PUT", body: patch, signal });
  parse(answer, "Could not save those changes");
}

export async function disbandClub(clubId: string, signal?: ActionSignal) {
  const answer = await sendToClubs(`${clubPath(clubId)}/disband`, { required: true, method: "POST", signal });
  parse(answer, "Could not disband that club");
}
