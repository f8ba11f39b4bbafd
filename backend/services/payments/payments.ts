import { Hono } from "hono";
import type { World } from "../../world/world";

/** The payments service: tickets, orders and saved cards, each a topic mounted here. */
export const payments = (_world: World) => new Hono().basePath("/api/payments");
