import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { driving } from "./driving";
import { eventLobbies } from "./eventLobbies";
import { followMe } from "./followMe";
import type { Hub } from "./hub";
import { lobbies } from "./lobbies";
import { reports } from "./reports";

/** Lobbies, and where their members are. All of it is for members only. */
export const live = (world: World, hub: Hub) =>
  new Hono()
    .use(membersOnly(world))
    .route("/", eventLobbies(world))
    .route("/", driving(world, hub))
    .route("/", followMe(world))
    .route("/lobbies", lobbies(world, hub))
    .route("/reports", reports(world, hub));
