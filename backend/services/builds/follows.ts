import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { buildGone, openBuild } from "./access";

/** Who follows a build. */
export const follows = (world: World) =>
  new Hono().on(["GET", "POST", "DELETE"], "/:id/follow", membersOnly(world), (c) => {
    const { memberId } = c.var;
    const build = openBuild(world, c.req.param("id"), memberId)?.build;
    if (!build) return buildGone(c);
    const others = build.followers.filter((id) => id !== memberId);
    if (c.req.method === "POST") build.followers = [...others, memberId];
    if (c.req.method === "DELETE") build.followers = others;
    return c.json({ success: true, data: { following: build.followers.includes(memberId) } });
  });
