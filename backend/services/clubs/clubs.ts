import { Hono } from "hono";
import type { World } from "../../world/world";
import { directory } from "./directory";
import { memberships } from "./memberships";
import { clubPosts } from "./posts";

/** The clubs service. */
export const clubs = (world: World) =>
  new Hono().route("/", directory(world)).route("/", memberships(world)).route("/posts", clubPosts(world));
