import { Hono } from "hono";
import { iso, limitOf } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { World } from "../../world/world";
import { statusOf } from "../shops/rights";
import { ratingOf } from "../shops/show";
import { DAY, HOUR, openSlots } from "./slots";

const WITHIN_DAYS = new Map([
  ["today", 1],
  ["this_week", 7],
]);

/** Live shops with an offering of a category, the earliest opening first. Urgent work needs an opening in time. */
export const board = (world: World) =>
  new Hono().get("/search", (c) => {
    const { category, urgency = "", instantBook, city } = c.req.query();
    const days = WITHIN_DAYS.get(urgency);
    const from = Date.now() + HOUR;
    const to = Date.now() + (days ?? 30) * DAY;
    const found = world.shops
      .filter((shop) => statusOf(shop) === "ACTIVE" && (!city || shop.place.city === city))
      .flatMap((shop) => {
        const offering = shop.offerings.find(
          (one) => one.active && one.category === category && (one.instantBook || instantBook !== "true"),
        );
        if (!offering) return [];
        const [next] = openSlots(world, shop, { from, to, minutes: offering.minutes });
        return next || !days ? { shop, offering, nextAt: next?.startAt } : [];
      })
      .sort((one, other) => (one.nextAt ?? to) - (other.nextAt ?? to));
    const results = found.slice(0, limitOf(c, 25)).map(({ shop, offering, nextAt }) => ({
      shop: {
        shopId: shop.id,
        businessName: shop.name,
        avatar: pictureUrl(shop.sign, c.req.url),
        city: shop.place.city,
        ...ratingOf(world, shop),
      },
      instantBook: offering.instantBook,
      nextAvailable: nextAt && iso(nextAt),
      offering: { name: offering.name, price: offering.cents / 100, durationMinutes: offering.minutes },
    }));
    return c.json({ success: true, results });
  });
