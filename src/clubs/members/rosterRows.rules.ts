import { memberRouteParam } from "@/identity/standing.rules";
import { partnerMatches } from "@/sharing/search/shopCategories.rules";
import type { MaybeClub } from "../clubs.rules";
import { type ClubMember, memberSections } from "../members.rules";
import { type ClubPartner, MAX_PARTNERS } from "../profile/partner.rules";
import { type ClubRank, type MemberQuestion, memberRankOf } from "../ranks.rules";

export type RosterRow = { id: string } & (
  | { kind: "heading"; title: string; count: number; canAdd?: boolean }
  | { kind: "partners"; partners: ClubPartner[] }
  | { kind: "note"; words: string }
  | { kind: "requests" | "invites" }
  | { kind: "member"; member: ClubMember }
);

type Roster = {
  members: readonly ClubMember[];
  /** Undefined until they have loaded. */
  partners?: readonly ClubPartner[];
  query: string;
  hasMore: boolean;
  canManage: boolean;
  canReview: boolean;
  canInvite: boolean;
};

const NO_PARTNERS_NOTE =
  "Add the shops, brands and organizer pages your club works with. They show here with their logo and a link to their page.";

function partnerRows(all: readonly ClubPartner[], query: string, canManage: boolean): RosterRow[] {
  const partners = all.filter((partner) => partnerMatches(partner, query));
  const manages = canManage && !query;
  if (partners.length === 0 && !manages) return [];
  const canAdd = manages && all.length < MAX_PARTNERS;
  return [
    { id: "partners heading", kind: "heading", title: "Brands & businesses", count: partners.length, canAdd },
    partners.length > 0
      ? { id: "partners", kind: "partners", partners }
      : { id: "partners", kind: "note", words: NO_PARTNERS_NOTE },
  ];
}

function section(title: string, members: ClubMember[]): RosterRow[] {
  const rows = members.map((member): RosterRow => ({ id: member.userId, kind: "member", member }));
  return rows.length > 0 ? [{ id: `${title} heading`, kind: "heading", title, count: rows.length }, ...rows] : [];
}

/** The rows of the Members page, from top to bottom. */
export function rosterRows({ members, partners, query: typed, hasMore, canManage, canReview, canInvite }: Roster) {
  const query = typed.trim();
  const found = memberSections(members, query);
  const people = [...section("Leadership", found.leaders), ...section("Members", found.members)];
  const rows = partners ? partnerRows(partners, query, canManage) : [];
  if (canReview) rows.push({ id: "requests", kind: "requests" });
  if (canInvite) rows.push({ id: "invites", kind: "invites" });
  if (query && people.length === 0) {
    const words = hasMore
      ? `No one loaded matches “${query}”. Show more to search further.`
      : `No member matches “${query}”.`;
    rows.push({ id: "no match", kind: "note", words });
  }
  return [...rows, ...people];
}

export const memberNameOr = ({ displayName, username }: ClubMember, fallback: string) =>
  displayName || username || fallback;

export type RosterViewer = { me?: string; viewerRank: ClubRank | null; isStaff: boolean };

/** The facts from which the rank rules decide what the viewer may do to a member. */
export const memberQuestion = (
  club: MaybeClub,
  member: ClubMember,
  { me, viewerRank, isStaff }: RosterViewer,
): MemberQuestion => ({
  viewerRank,
  isStaff,
  targetRank: memberRankOf(club, member),
  currentRole: member.role,
  self: me === member.userId,
  hasProfile: memberRouteParam(member) !== null,
});
