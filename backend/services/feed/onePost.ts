import { Hono } from "hono";
import { record } from "@/lib/read";
import { refuse } from "../../answers";
import { maybeMember } from "../../tokens";
import type { World } from "../../world/world";
import { personOf } from "../users/people";
import { makeView } from "./items";
import { journal, shopPosts } from "./posts";

const GONE = "This post is gone.";

export const oneEntry = (world: World) =>
  new Hono().get("/:id", maybeMember(world), (c) => {
    const entry = journal(makeView(world, c.var.memberId, c.req.url)).find(({ id }) => id === c.req.param("id"));
    if (!entry) return refuse(c, 404, "NOT_FOUND", GONE);
    const { byId, createdAt, ...shown } = entry;
    const author = personOf(world, byId, c.req.url);
    const update = { ...shown, author, createdAt: new Date(createdAt).toISOString() };
    return c.json({ success: true, data: { update, relatedUpdates: [] } });
  });

export const oneShopPost = (world: World) =>
  new Hono().get("/:id", maybeMember(world), (c) => {
    const post = shopPosts(makeView(world, c.var.memberId, c.req.url)).find(({ id }) => id === c.req.param("id"));
    if (!post) return refuse(c, 404, "NOT_FOUND", GONE);
    const { byId: boothId, createdAt, ...shown } = post;
    const shop = record(post.author);
    const author = { ...shop, kind: "booth", boothId, name: shop.displayName };
    return c.json({
      success: true,
      data: { post: { ...shown, author, createdAt: new Date(createdAt).toISOString() } },
    });
  });
