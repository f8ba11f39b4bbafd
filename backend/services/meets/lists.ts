import { Hono } from "hono";
import { meetHasEnded } from "@/ui/time/meetTime.rules";
import { limitOf } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { meetSummary, showMeet } from "./show";

export const lists = (world: World) =>
  new Hono()
    .get("/", (c) => {
      const listed = world.meets.filter(({ isPrivate, status }) => !isPrivate && status !== "cancelled");
      const shown = listed.slice(0, limitOf(c, 30));
      return c.json({ success: true, data: { meets: shown.map((meet) => showMeet(meet, c.req.url)) } });
    })
    // What the member has bookmarked, the latest bookmark first.
    .get("/saved", membersOnly(world), (c) => {
      const { upcoming } = c.req.query();
      const { memberId } = c.var;
      const saved = world.interactions
        .filter((one) => one.memberId === memberId && one.kind === "bookmark" && one.contentType === "meet")
        .sort((a, b) => b.createdAt - a.createdAt)
        .flatMap(({ contentId }) => world.meets.find(({ id }) => id === contentId) ?? [])
        .filter(({ isPrivate, hostId }) => !isPrivate || hostId === memberId)
        .map((meet) => {
          const summary = meetSummary(meet, c.req.url);
          const images = meet.pictures.map((picture) => ({ url: pictureUrl(picture, c.req.url) }));
          return { ...summary, images, isSaved: true, isPast: meetHasEnded(summary) };
        })
        .filter(({ isPast }) => upcoming !== "true" || !isPast);
      return c.json({ success: true, data: { meets: saved.slice(0, limitOf(c, 200, 500)) } });
    });
