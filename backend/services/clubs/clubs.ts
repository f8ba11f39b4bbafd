import { Hono } from "hono";
import type { World } from "../../world/world";
import { applications } from "./applications";
import { carWall } from "./carWall";
import { clubChats } from "./chatGroups";
import { clubCars } from "./clubCars";
import { directory } from "./directory";
import { clubEvents } from "./events";
import { clubFeed } from "./feed";
import { founding } from "./founding";
import { invites } from "./invites";
import { clubListings } from "./listings";
import { clubMembers } from "./members";
import { memberships } from "./memberships";
import { clubPosts } from "./posts";
import { clubProfile } from "./profile";

export const clubs = (world: World) =>
  new Hono()
    .route("/", directory(world))
    .route("/", founding(world))
    .route("/", memberships(world))
    .route("/", invites(world))
    .route("/", carWall(world))
    .route("/", clubChats(world))
    .route("/", clubEvents(world))
    .route("/clubs/:id", clubMembers(world))
    .route("/clubs/:id", clubCars(world))
    .route("/clubs/:id", clubProfile(world))
    .route("/clubs/:id/listings", clubListings(world))
    .route("/clubs/:id/applications", applications(world))
    .route("/clubs/:id", clubFeed(world))
    .route("/posts", clubPosts(world));
