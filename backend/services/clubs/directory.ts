import { Hono } from "hono";
import { iso } from "../../answers";
import { maybeMember } from "../../tokens";
import type { Club, World } from "../../world/world";
import { findMember, personOf } from "../users/people";
import { isFan, membershipOf, withClub } from "./rights";
import { openInvite, pendingApplication, statusOf } from "./roster";
import { answer, showClub } from "./show";

function ownMembership(world: World, club: Club, memberId: string | undefined) {
  const status = statusOf(club, memberId) ?? (pendingApplication(world, club, memberId) && "pending");
  if (!status) return null;
  const { role = "member", paidUntilAt, carRemovedAt, pendingCar } = membershipOf(club, memberId) ?? {};
  return {
    status,
    role,
    currentPeriodEnd: paidUntilAt ? iso(paidUntilAt) : null,
    clubCarNeeded: carRemovedAt !== undefined,
    pendingClubVehicle: pendingCar ? { vehicleId: pendingCar.carId, submittedAt: iso(pendingCar.submittedAt) } : null,
  };
}

function ownInvite(world: World, club: Club, memberId: string | undefined, url: string) {
  const invite = openInvite(world, club, memberId);
  if (!invite) return null;
  const { inviterId, createdAt, expiresAt } = invite;
  const inviter = personOf(world, inviterId, url);
  return { invitedBy: inviterId, inviter, createdAt: iso(createdAt), expiresAt: iso(expiresAt) };
}

/** Clubs to browse, and one club with the viewer's membership in it. */
export const directory = (world: World) =>
  new Hono()
    .get("/clubs", maybeMember(world), (c) => {
      const scope = c.req.query("scope");
      const clubs = world.clubs
        .filter(({ reach }) => !scope || reach === scope)
        .map((club) => showClub(world, club, c.var.memberId, c.req.url))
        .filter(({ inRange }) => scope !== "local" || inRange);
      const hasHome = findMember(world, c.var.memberId ?? "")?.home?.lat !== undefined;
      return c.json({ success: true, clubs, needsHomeArea: scope === "local" && !hasHome });
    })
    .get("/clubs/:id", maybeMember(world), withClub(world), (c) => {
      const { club, memberId } = c.var;
      return answer(c, {
        club: showClub(world, club, memberId, c.req.url),
        membership: ownMembership(world, club, memberId),
        isFollowing: isFan(club, c.var),
        myInvite: ownInvite(world, club, memberId, c.req.url),
      });
    });
