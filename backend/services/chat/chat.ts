import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { withProfile } from "../users/people";
import { withChat } from "./access";
import { inbox } from "./inbox";
import { marks } from "./marks";
import { messages } from "./messages";
import { reactions } from "./reactions";
import { shares } from "./shares";

/** Direct messages: the members of a conversation see it, nobody else does. */
export function chat(world: World) {
  const conversation = new Hono()
    .use(withChat(world))
    .route("/", messages(world))
    .route("/", reactions(world))
    .route("/", marks());

  return new Hono()
    .use("/messages/*", membersOnly(world), withProfile(world))
    .route("/", inbox(world))
    .route("/", shares(world))
    .route("/messages/conversations/:id", conversation);
}
