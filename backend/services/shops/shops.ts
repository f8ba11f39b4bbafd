import { Hono } from "hono";
import type { World } from "../../world/world";
import { booth } from "./booth";
import { shopChats } from "./chats";
import { providers } from "./providers";
import { reviews } from "./reviews";

/** The shops service. Shops' posts and reputation are separate services. */
export const shops = (world: World) =>
  new Hono()
    .route("/service-reviews", reviews(world))
    .route("/", shopChats(world))
    .route("/", booth(world))
    .route("/", providers(world));
