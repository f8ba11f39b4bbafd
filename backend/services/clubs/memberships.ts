import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { findMember } from "../users/people";
import { clubSummary } from "./show";

/** In which clubs a member is. */
export const memberships = (world: World) =>
  new Hono().get("/me/memberships", membersOnly(world), (c) => {
    const { memberId } = c.var;
    const home = findMember(world, memberId)?.home;
    const memberships = world.clubs.flatMap((club) => {
      const own = club.members.find((member) => member.memberId === memberId);
      return own ? [{ clubId: club.id, role: own.role, club: clubSummary(club, home, c.req.url) }] : [];
    });
    return c.json({ success: true, memberships });
  });
