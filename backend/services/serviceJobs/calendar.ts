import { randomBytes } from "node:crypto";
import { Hono } from "hono";
import { iso, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { ServiceJob, World } from "../../world/world";
import { findShop } from "../shops/rights";
import { isUpcoming, MINUTE } from "./slots";

/**
 * The link to a member's calendar feed. Calendar apps send no token, so the secret in the address is its only
 * protection.
 */
export const calendarLink = (world: World) =>
  new Hono().get("/", membersOnly(world), (c) => {
    let feed = world.calendarFeeds.find(({ id }) => id === c.var.memberId);
    if (!feed) {
      feed = { id: c.var.memberId, secret: randomBytes(24).toString("hex") };
      world.calendarFeeds.push(feed);
    }
    const feedUrl = new URL(`/services/service-jobs/calendar/${feed.secret}.ics`, c.req.url).href;
    return c.json({ success: true, feedUrl });
  });

const stamp = (at: number) => iso(at).replace(/[-:]|\.\d+/g, "");
const escaped = (words: string) => words.replace(/[\\;,]/g, "\\$&").replace(/[\r\n]+/g, "\\n");

function eventOf(world: World, { id, title, shopId, status, appointment, createdAt }: ServiceJob) {
  if (!appointment || appointment.proposal) return [];
  return [
    "BEGIN:VEVENT",
    `UID:${id}`,
    `DTSTAMP:${stamp(createdAt)}`,
    `DTSTART:${stamp(appointment.startAt)}`,
    `DTEND:${stamp(appointment.startAt + appointment.minutes * MINUTE)}`,
    `SUMMARY:${escaped(title)}`,
    `LOCATION:${escaped(findShop(world, shopId)?.name ?? "")}`,
    `STATUS:${status === "scheduled" ? "CONFIRMED" : "TENTATIVE"}`,
    "END:VEVENT",
  ];
}

export const calendarFeed = (world: World) =>
  new Hono().get("/:file", (c) => {
    const feed = world.calendarFeeds.find(({ secret }) => `${secret}.ics` === c.req.param("file"));
    if (!feed) return refuse(c, 404, "NOT_FOUND", "No such calendar.");
    const events = world.serviceJobs
      .filter((job) => job.customerId === feed.id && isUpcoming(job))
      .flatMap((job) => eventOf(world, job));
    const lines = [
      "BEGIN:VCALENDAR",
      "VERSION:2.0",
      "PRODID:-//Zentrova//Bookings//EN",
      ...events,
      "END:VCALENDAR",
      "",
    ];
    return c.body(lines.join("\r\n"), 200, { "Content-Type": "text/calendar; charset=utf-8" });
  });
