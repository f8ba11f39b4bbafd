import { Hono } from "hono";
import type { World } from "../../world/world";
import { applications } from "./applications";
import { carWall } from "./carWall";
import { clubChats } from "./chatGroups";
import { directory } from "./directory";
import { clubFeed } from "./feed";
import { founding } from "./founding";
import { invites } from "./invites";
import { memberships } from "./memberships";
import { clubPosts } from "./posts";

/** The clubs service. */
export const clubs = (world: World) =>
  new Hono()
    .route("/", directory(world))
    .route("/", founding(world))
    .route("/", memberships(world))
    .route("/", invites(world))
    .route("/", carWall(world))
    .route("/", clubChats(world))
    .route("/clubs/:id/applications", applications(world))
    .route("/clubs/:id", clubFeed(world))
    .route("/posts", clubPosts(world));
