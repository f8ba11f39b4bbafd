import { Hono } from "hono";
import { limitOf } from "../../answers";
import { maybeMember } from "../../tokens";
import type { World } from "../../world/world";
import { roleAt, withShop } from "./rights";
import { showProvider } from "./show";

/** The public pages of shops. */
export const providers = (world: World) =>
  new Hono()
    .get("/providers", (c) => {
      const live = world.shops.filter(({ provisional }) => !provisional).slice(0, limitOf(c, 50, 200));
      return c.json({
        success: true,
        data: { providers: live.map((shop) => showProvider(world, shop, undefined, c.req.url)) },
      });
    })
    .get("/providers/:shopId", maybeMember(world), withShop(world), (c) => {
      const { shop, memberId } = c.var;
      if (!roleAt(shop, memberId)) shop.views = (shop.views ?? 0) + 1;
      return c.json({ success: true, data: { provider: showProvider(world, shop, memberId, c.req.url) } });
    });
