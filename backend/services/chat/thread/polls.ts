import { Hono } from "hono";
import { texts } from "@/lib/read";
import { readJson, refuse } from "../../../answers";
import { findMessage, type InRoom, refuseGone } from "./room";
import { isClosed } from "./show";

export const polls = () =>
  new Hono<InRoom>()
    .put("/messages/:mid/vote", async (c) => {
      const { room, member } = c.var;
      const picks = [...new Set(texts((await readJson(c)).optionIds))];
      const message = findMessage(room, c.req.param("mid"));
      if (!message?.poll) return refuseGone(c);
      const { poll } = message;
      if (isClosed(poll)) return refuse(c, 409, "POLL_CLOSED", "This poll is closed.");
      if (!picks.every((pick) => poll.options.some(({ id }) => id === pick)) || (picks.length > 1 && !poll.multi)) {
        return refuse(c, 400, "BAD_REQUEST", "That vote doesn't fit this poll.");
      }
      if (picks.length) poll.ballots[member.id] = picks;
      else delete poll.ballots[member.id];
      return c.json({ success: true, message: room.show(message) });
    })
    .post("/messages/:mid/close-poll", (c) => {
      const { room, member } = c.var;
      const message = findMessage(room, c.req.param("mid"));
      if (!message?.poll) return refuseGone(c);
      if (message.authorId !== member.id && !room.canModerate) {
        return refuse(c, 403, "NOT_ALLOWED", "Only the poll's creator can close it.");
      }
      message.poll.closedAt ??= Date.now();
      return c.json({ success: true, message: room.show(message) });
    });
