import { Hono } from "hono";
import { iso } from "../../answers";
import type { World } from "../../world/world";
import { personOf } from "../users/people";

/** What members wrote about the work of shops. */
export const reviews = (world: World) =>
  new Hono().get("/user/:id", (c) => {
    const written = world.reviews
      .filter(({ authorId }) => authorId === c.req.param("id"))
      .sort((one, other) => other.createdAt - one.createdAt);
    const shown = written.map(({ id, authorId, shopId, service, rating, words, createdAt }) => ({
      id,
      rating,
      comment: words,
      createdAt: iso(createdAt),
      reviewer: personOf(world, authorId, c.req.url),
      revieweeName: world.shops.find((shop) => shop.id === shopId)?.name,
      serviceName: service,
    }));
    return c.json({ success: true, data: { reviews: shown } });
  });
