import { Hono } from "hono";
import { maybeMember } from "../../tokens";
import type { World } from "../../world/world";
import { findMember } from "../users/people";
import { clubSummary } from "./show";

/** The clubs that one can find. */
export const directory = (world: World) =>
  new Hono().get("/clubs", maybeMember(world), (c) => {
    const scope = c.req.query("scope");
    const home = findMember(world, c.var.memberId ?? "")?.home;
    const listed = world.clubs
      .filter(({ reach }) => !scope || reach === scope)
      .map((club) => clubSummary(club, home, c.req.url))
      .filter(({ inRange }) => scope !== "local" || inRange);
    return c.json({ success: true, clubs: listed, needsHomeArea: scope === "local" && !home });
  });
