// The viewer's standing in a club, and the rights and labels that follow from it.
import { lowered, oneOf } from "@/lib/read";
import { adminIdsOf, type MaybeClub, type MaybeMembership } from "./clubs.rules";
import { type ClubRank, clubOwnerId, LEADER_ROLES } from "./ranks.rules";

export type ClubStanding = "signedOut" | "member" | "pastDue" | "duesPending" | "applied" | "none";

const STANDINGS = new Map<string, ClubStanding>([
  ["active", "member"],
  ["member", "member"],
  ["approved", "member"],
  ["past_due", "pastDue"],
  ["pending_payment", "duesPending"],
  ["pending", "applied"],
  ["applied", "applied"],
]);

export const clubStanding = (signedIn: boolean, membership: MaybeMembership): ClubStanding =>
  signedIn ? (STANDINGS.get(lowered(membership?.status)) ?? "none") : "signedOut";

export const isInClub = (standing: ClubStanding) => standing === "member" || standing === "pastDue";

export const clubRoleOf = (standing: ClubStanding, membership: MaybeMembership): ClubRank | null =>
  isInClub(standing) ? (oneOf(LEADER_ROLES, lowered(membership?.role)) ?? "member") : null;

export const canOpenClubSettings = (club: MaybeClub, accountId?: string | null) =>
  !!accountId && adminIdsOf(club).includes(accountId);

/** `ownerId` takes precedence over the order of `adminIds`; otherwise a former owner could never leave. */
export const isClubOwner = (club: MaybeClub, role: ClubRank | null, accountId?: string | null) =>
  role === "owner" || (!!accountId && accountId === clubOwnerId(club));

export const canHostClubEvent = (standing: ClubStanding, role: ClubRank | null) =>
  standing === "member" && role !== null && role !== "member";

type FansQuestion = { signedIn: boolean; followersEnabled: unknown; isMember: boolean; isFollowing: boolean };

export const canOpenClubFans = ({ signedIn, followersEnabled, isMember, isFollowing }: FansQuestion) =>
  signedIn && followersEnabled === true && (isMember || isFollowing);

const ROLE_LABELS = { owner: "Owner", admin: "Admin", moderator: "Mod", member: "Member" };

export const clubRoleLabel = (role: unknown) => ROLE_LABELS[oneOf(LEADER_ROLES, lowered(role)) ?? "member"];

export function clubStandingChip(standing: ClubStanding, role: ClubRank | null) {
  if (role) return clubRoleLabel(role);
  if (standing === "applied") return "Requested";
  return standing === "duesPending" ? "Approved" : null;
}
