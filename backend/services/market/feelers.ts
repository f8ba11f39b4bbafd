import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { numeric, trimmed } from "@/lib/read";
import { iso, limitOf, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { Feeler, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { personOf } from "../users/people";

function feelersOfKind(world: World, kind: Feeler["kind"]) {
  const show = ({ id, ownerId, title, words, price, car, pictures, interested, createdAt }: Feeler, url: string) => ({
    id,
    title,
    description: words,
    askingPrice: price,
    ...car,
    images: pictures.map((picture) => pictureUrl(picture, url)),
    interestCount: interested.length,
    userId: ownerId,
    owner: personOf(world, ownerId, url),
    createdAt: iso(createdAt),
  });

  return new Hono()
    .get("/", (c) => {
      const found = world.feelers.filter((feeler) => feeler.kind === kind).sort((a, b) => b.createdAt - a.createdAt);
      return c.json({ success: true, items: found.slice(0, limitOf(c, 25)).map((feeler) => show(feeler, c.req.url)) });
    })
    .post("/", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const title = trimmed(body.title);
      const words = trimmed(body.description);
      if (!title || !words) return refuse(c, 400, "BAD_REQUEST", "A feeler needs a title and a few words.");
      world.feelers.push({
        id: randomUUID(),
        ownerId: c.var.memberId,
        kind,
        title,
        words,
        price: Math.max(0, numeric(body.askingPrice) ?? 0) || undefined,
        car: { year: numeric(body.year) ?? undefined, make: trimmed(body.make), model: trimmed(body.model) },
        pictures: [],
        interested: [],
        createdAt: Date.now(),
      });
      return c.json({ success: true }, 201);
    });
}

export const feelers = (world: World) =>
  new Hono()
    .route("/parts-feelers", feelersOfKind(world, "parts"))
    .route("/vehicle-feelers", feelersOfKind(world, "vehicle"))
    .post("/interest", membersOnly(world), async (c) => {
      const { memberId } = c.var;
      const { feelerId, feelerType } = await readJson(c);
      const feeler = world.feelers.find(({ id, kind }) => id === feelerId && kind === feelerType);
      if (!feeler) return refuse(c, 404, "NO_FEELER", "That feeler is gone.");
      if (feeler.ownerId === memberId) return refuse(c, 400, "OWN_FEELER", "That's your own feeler.");
      if (!feeler.interested.includes(memberId)) {
        feeler.interested.push(memberId);
        const notice = {
          type: "offer_received",
          title: "Someone would buy that",
          message: feeler.title,
          actionUrl: "/feelers",
        };
        notify(world, feeler.ownerId, { ...notice, actorId: memberId });
      }
      return c.json({ success: true });
    });
