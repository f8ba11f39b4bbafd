import { Hono } from "hono";
import type { World } from "../../world/world";
import { actions } from "./actions";
import { attended } from "./attended";
import { checkIns } from "./checkIn";
import { hosting } from "./hosting/hosting";
import { lists } from "./lists";
import { page } from "./page";
import { presence } from "./presence";
import { roster } from "./roster";

/** The meets service. */
export const meets = (world: World) =>
  new Hono()
    .route("/", lists(world))
    .route("/", attended(world))
    .route("/", presence(world))
    .route("/", checkIns(world))
    .route("/", roster(world))
    .route("/", hosting(world))
    // These two take any first segment for a meet's id, so they come last.
    .route("/", page(world))
    .route("/", actions(world));
