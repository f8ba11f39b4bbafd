import { Hono } from "hono";
import { refuse } from "../answers";
import { pictureUrl } from "../pictures";
import type { Meet, World } from "../world/world";

/** A meet as cards show it. */
export function meetSummary(meet: Meet, url: string) {
  const { city, region, timezone } = meet.place;
  return {
    id: meet.id,
    title: meet.title,
    image: pictureUrl(meet.pictures[0], url),
    date: meet.date,
    startTime: meet.startTime,
    endTime: meet.endTime,
    recurrenceType: meet.weeklyDays ? "weekly" : undefined,
    weeklyDays: meet.weeklyDays,
    venue: meet.venue,
    city,
    state: region,
    timezone,
    meetType: meet.type,
    attendeeCount: meet.going.length,
    price: meet.price && meet.price / 100,
  };
}

const show = (meet: Meet, url: string) => ({
  ...meetSummary(meet, url),
  images: meet.pictures.map((picture) => ({ url: pictureUrl(picture, url) })),
  summary: meet.summary,
  description: meet.words,
  status: meet.status,
  hostId: meet.hostId,
  clubId: meet.clubId,
});

/** The meets that everyone may know of. */
export const meets = (world: World) =>
  new Hono()
    .get("/", (c) => {
      const listed = world.meets.filter(({ isPrivate, status }) => !isPrivate && status !== "cancelled");
      const shown = listed.slice(0, Math.min(Number(c.req.query("limit")) || 30, 100));
      return c.json({ success: true, data: { meets: shown.map((meet) => show(meet, c.req.url)) } });
    })
    .get("/:id", (c) => {
      const meet = world.meets.find(({ id, isPrivate }) => id === c.req.param("id") && !isPrivate);
      if (!meet) return refuse(c, 404, "NOT_FOUND", "This meet is gone.");
      return c.json({ success: true, data: { meet: show(meet, c.req.url) } });
    });
