import { Hono } from "hono";
import { refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Club, World } from "../../world/world";
import { findClub, membershipOf, withClub } from "./rights";
import { release, statusOf } from "./roster";
import { answer, showClub } from "./show";

function setFollowing(club: Club, memberId: string, following: boolean) {
  club.followers = [...club.followers.filter((id) => id !== memberId), ...(following ? [memberId] : [])];
  return { following, followerCount: club.followers.length };
}

/** A member's own clubs: listing, following and leaving them. */
export const memberships = (world: World) =>
  new Hono()
    .get("/me/memberships", membersOnly(world), (c) => {
      const { memberId } = c.var;
      const memberships = world.clubs.flatMap((club) => {
        const own = membershipOf(findClub(world, club.id) ?? club, memberId);
        return own ? [{ clubId: club.id, role: own.role, club: showClub(world, club, memberId, c.req.url) }] : [];
      });
      return c.json({ success: true, memberships });
    })
    .post("/clubs/:id/follow", membersOnly(world), withClub(world), (c) => {
      const { club, memberId } = c.var;
      if (!club.followersEnabled) return refuse(c, 403, "FOLLOWERS_OFF", "This club doesn't take followers.");
      return answer(c, setFollowing(club, memberId, true));
    })
    .delete("/clubs/:id/follow", membersOnly(world), withClub(world), (c) =>
      answer(c, setFollowing(c.var.club, c.var.memberId, false)),
    )
    .post("/clubs/:id/cancel-membership", membersOnly(world), withClub(world), (c) => {
      const { club, memberId } = c.var;
      const own = membershipOf(club, memberId);
      if (!statusOf(club, memberId)) return refuse(c, 404, "NOT_A_MEMBER", "You aren't a member of this club.");
      if (own?.role === "owner") return refuse(c, 409, "OWNER_CANNOT_LEAVE", "Hand the club over before you leave.");
      if (own && !own.pastDue && (own.paidUntilAt ?? 0) > Date.now()) {
        own.leaving = true;
        return answer(c, { immediate: false });
      }
      release(world, club, memberId);
      return answer(c, { immediate: true });
    });
