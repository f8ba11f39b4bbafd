import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { withProfile } from "../users/people";
import { withChat } from "./access";
import { directRoom } from "./directRoom";
import { inbox } from "./inbox";
import { linkPreviews } from "./links/linkPreviews";
import { marks } from "./marks";
import { shares } from "./shares";
import { stickers } from "./stickers";
import { themes } from "./themes";
import { thread } from "./thread/thread";

/** Direct messages. Only the members of a conversation see it. */
export function chat(world: World) {
  const conversation = new Hono()
    .use(withChat(world))
    .route("/", marks())
    .use(directRoom(world))
    .route("/", thread(world));

  return new Hono()
    .use("/messages/*", membersOnly(world), withProfile(world))
    .route("/", inbox(world))
    .route("/", shares(world))
    .route("/messages/stickers", stickers(world))
    .route("/messages/chat-theme", themes(world))
    .route("/messages/link-preview", linkPreviews(world))
    .route("/messages/conversations/:id", conversation);
}
