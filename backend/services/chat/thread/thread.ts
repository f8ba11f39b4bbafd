import { Hono } from "hono";
import type { World } from "../../../world/world";
import { finding } from "./finding";
import { marks } from "./marks";
import { messages } from "./messages";
import { polls } from "./polls";
import { reactions } from "./reactions";

/** Everything under a conversation or a club's chat group. Mount it behind a middleware that sets the `room`. */
export const thread = (world: World) =>
  new Hono()
    .route("/", messages(world))
    .route("/", reactions(world))
    .route("/", polls())
    .route("/", marks(world))
    .route("/", finding());
