import { Hono } from "hono";
import { limitOf, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { roleAt, withShop } from "./rights";
import { showProvider } from "./show";

/** Shops, and at one address everything that their people do; the query names it. */
export const providers = (world: World) =>
  new Hono()
    .get("/providers", (c) => {
      const live = world.shops.filter(({ provisional }) => !provisional).slice(0, limitOf(c, 50, 200));
      return c.json({
        success: true,
        data: { providers: live.map((shop) => showProvider(world, shop, undefined, c.req.url)) },
      });
    })
    .get("/providers/:shopId", maybeMember(world), withShop(world), (c) =>
      c.json({ success: true, data: { provider: showProvider(world, c.var.shop, c.var.memberId, c.req.url) } }),
    )
    .get("/", membersOnly(world), (c) => {
      const { memberId } = c.var;
      const own = world.shops
        .filter((shop) => roleAt(shop, memberId))
        .map((shop) => ({ ...showProvider(world, shop, memberId, c.req.url), myRole: roleAt(shop, memberId) }));
      switch (c.req.query("_vmAction")) {
        case "getMyBooths":
          return c.json({ success: true, data: own });
        case "getMyBooth":
          return c.json({ success: true, booth: own[0] ?? null });
        default:
          return refuse(c, 400, "UNKNOWN_ACTION", "That can't be done here.");
      }
    });
