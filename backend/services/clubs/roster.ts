// The ways into a club and out of it. Nothing else adds or drops a member.
import type { Club, ClubListing, ClubMember, World } from "../../world/world";
import type { Notice } from "../notifications/notify";
import { findMember } from "../users/people";

export const hasDues = ({ monthlyFee, oneTimeFee }: Club) => !!monthlyFee || !!oneTimeFee;

export function memberName(world: World, memberId: string) {
  const member = findMember(world, memberId);
  return member?.name || member?.username || "Someone";
}

/** A notice that opens the club, or one of its pages. */
export const clubNotice = (club: Club, type: string, message: string, actorId?: string, page = ""): Notice => ({
  type,
  title: club.name,
  message,
  actionUrl: `/zvclubs/${club.id}${page}`,
  actorId,
});

export const pendingApplication = (world: World, club: Club, memberId: string | undefined) =>
  world.clubApplications.find((one) => one.clubId === club.id && one.memberId === memberId && one.status === "pending");

/** Declined ones too. */
export const unexpiredInvites = (world: World, club: Club) =>
  world.clubInvites.filter(({ clubId, expiresAt }) => clubId === club.id && expiresAt > Date.now());

export const openInvite = (world: World, club: Club, memberId: string | undefined) =>
  unexpiredInvites(world, club).find(({ inviteeId, declinedAt }) => inviteeId === memberId && !declinedAt);

export function dropInvites(world: World, club: Club, memberId: string) {
  world.clubInvites = world.clubInvites.filter((one) => one.clubId !== club.id || one.inviteeId !== memberId);
}

/** The membership's status as clients read it; undefined for someone who is neither in nor approved. */
export function statusOf(club: Club, memberId: string | undefined) {
  const membership = club.members.find((one) => one.memberId === memberId);
  if (membership) return membership.pastDue ? "past_due" : "active";
  return club.awaitingDues.some((one) => one.memberId === memberId) ? "pending_payment" : undefined;
}

/** Lets a member in, or has them wait for their dues, and settles their request and invite. */
export function admit(world: World, club: Club, entry: Pick<ClubMember, "memberId" | "joinedVia" | "carId">) {
  const { memberId } = entry;
  const application = pendingApplication(world, club, memberId);
  if (application) application.status = "approved";
  dropInvites(world, club, memberId);
  club.removed = club.removed.filter((one) => one.memberId !== memberId);
  if (statusOf(club, memberId)) return;
  (hasDues(club) ? club.awaitingDues : club.members).push({ ...entry, role: "member", createdAt: Date.now() });
}

/** Takes out a member who leaves or is removed. The caller sees to it that this is not the owner. */
export function release(
  world: World,
  club: Club,
  memberId: string,
  reason: ClubListing["closedReason"] = "seller_left",
) {
  for (const listing of world.clubListings)
    if (listing.clubId === club.id && listing.sellerId === memberId && listing.status === "active")
      Object.assign(listing, { status: "closed", closedReason: reason });
  club.members = club.members.filter((one) => one.memberId !== memberId);
  club.awaitingDues = club.awaitingDues.filter((one) => one.memberId !== memberId);
  const reppin = findMember(world, memberId)?.reppin;
  if (reppin?.clubId === club.id) reppin.clubId = undefined;
}
