import { Hono } from "hono";
import { catalogColors, catalogMakes, catalogModels } from "../../world/garage/catalog";

export const catalog = new Hono()
  .get("/", (c) => c.json({ success: true, data: { makes: catalogMakes() } }))
  .get("/:id/models", (c) => c.json({ success: true, data: { models: catalogModels(c.req.param("id")) ?? [] } }))
  .get("/:id/models/:modelId/colors", (c) =>
    c.json({ success: true, data: { colors: catalogColors(c.req.param("id")) ?? [] } }),
  );
