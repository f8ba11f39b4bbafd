import { Hono } from "hono";
import type { World } from "../../world/world";
import { catalog } from "./catalog";
import { catalogRequests } from "./catalogRequests";
import { listings } from "./listings";
import { vehicles } from "./vehicles";

export const garage = (world: World) =>
  new Hono()
    .route("/vehicles/makes", catalog)
    .route("/vehicles/catalog-requests", catalogRequests(world))
    .route("/vehicles/marketplace", listings(world))
    .route("/vehicles", vehicles(world));
