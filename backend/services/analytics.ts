import { Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { APP_ANON_EVENTS } from "@/identity/analytics/events.rules";
import { list, number, record, text } from "@/lib/read";
import { readJson, refuse } from "../answers";
import { maybeMember } from "../tokens";
import { places } from "../world/places";
import type { Usage, World } from "../world/world";
import { findMember } from "./users/people";

const MOST_EVENTS = 50;
const MOST_BATCHES = 2000;

/** The events of a batch, or null when it isn't one. */
function readBatch(body: Record<string, unknown>) {
  const id = text(body.batchId);
  const events = list(body.events, ({ id, name, ts, props }) =>
    text(id) && text(name) && number(ts) > 0
      ? { id: text(id), name: text(name), ts: number(ts), props: record(props) }
      : null,
  );
  const whole = Array.isArray(body.events) && body.events.length === events.length && events.length <= MOST_EVENTS;
  return body.v === 1 && id && whole ? { id, events, context: record(body.ctx) } : null;
}

function countNames(events: { name: string }[]) {
  const counts: Record<string, number> = {};
  for (const { name } of events) counts[name] = (counts[name] ?? 0) + 1;
  return counts;
}

/** Collects the app's usage events, and tells the app in which town it is. */
export const analytics = (world: World) =>
  new Hono()
    .post(
      "/v1/collect",
      bodyLimit({ maxSize: 500_000, onError: (c) => refuse(c, 413, "TOO_LARGE", "That batch is too large.") }),
      maybeMember(world),
      async (c) => {
        const { memberId } = c.var;
        if (c.req.header("authorization") && !memberId) return refuse(c, 401, "TOKEN_INVALID", "Sign in again.");
        const batch = readBatch(await readJson(c));
        if (!batch) return refuse(c, 400, "INVALID", "That isn't a batch of events.");
        const { id, events, context } = batch;
        if (!memberId && !events.every(({ name }) => APP_ANON_EVENTS.includes(name))) {
          return refuse(c, 400, "INVALID", "Only members send those events.");
        }

        // The app sends a batch again when the response was lost.
        if (events.length > 0 && !world.usage.some((known) => known.id === id)) {
          const member = findMember(world, memberId ?? "");
          const agreed = context.consent === true && member?.privacy.shareUsageAnalytics !== false;
          const usage: Usage = { id, counts: countNames(events), receivedAt: Date.now() };
          world.usage.push(memberId && agreed ? { ...usage, memberId, context, events } : usage);
          world.usage.splice(0, world.usage.length - MOST_BATCHES);
        }
        return c.json({ success: true });
      },
    )
    // All requests come from this machine, so the town is always the same.
    .get("/geo", (c) => {
      const { city, region, country } = places.toronto;
      return c.json({ city, region, country });
    });
