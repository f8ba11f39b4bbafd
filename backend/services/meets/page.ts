import { Hono } from "hono";
import { maybeMember, membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { reply } from "./action";
import { canManage, mayJoin, meetGone, newShareGrant, withMeet } from "./rights";
import { showMeet } from "./show";

export const page = (world: World) =>
  new Hono()
    .get("/:id", maybeMember(world), withMeet(world), (c) => {
      const { meet, viewer } = c.var;
      if (!canManage(meet, viewer.id)) meet.viewCount += 1;
      return c.json({ success: true, data: { meet: showMeet(meet, { world, viewer, url: c.req.url }) } });
    })
    // A public meet needs no grant, and a grant doesn't entitle its holder to make more.
    .post("/events/:id/share-grant", membersOnly(world), withMeet(world), (c) => {
      const { meet, memberId } = c.var;
      return mayJoin(meet, memberId) ? reply(c, { grant: meet.isPrivate ? newShareGrant(meet) : null }) : meetGone(c);
    });
