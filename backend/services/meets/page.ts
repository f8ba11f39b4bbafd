import { Hono } from "hono";
import { refuse } from "../../answers";
import type { World } from "../../world/world";
import { findMeet } from "./access";
import { showMeet } from "./show";

export const page = (world: World) =>
  new Hono().get("/:id", (c) => {
    const meet = findMeet(world, c.req.param("id"));
    if (!meet) return refuse(c, 404, "NOT_FOUND", "This meet is gone.");
    return c.json({ success: true, data: { meet: showMeet(meet, c.req.url) } });
  });
