import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { metresBetween } from "@/lib/distance";
import { number, record, trimmed } from "@/lib/read";
import { foldAccents } from "@/lib/text";
import { pageOf, readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import { places } from "../../world/places";
import type { Shop, World } from "../../world/world";
import { repOf } from "./rep";
import { findShop, withShop } from "./rights";
import { showShopCard } from "./show";
import { showViewer } from "./showTake";
import { shopTakes } from "./takes";

const SAME_SPOT_METRES = 150;

const same = (one: string, other: string) => foldAccents(one) === foldAccents(other);
const has = (value: string, wanted: string) => foldAccents(value).includes(foldAccents(wanted.trim()));
const isPinned = ({ place }: Shop) => place.lat !== 0 || place.lng !== 0;

const isDuplicate = (one: Shop, other: Shop) =>
  (same(one.name, other.name) && same(one.place.city, other.place.city)) ||
  (isPinned(one) && isPinned(other) && metresBetween(one.place, other.place) <= SAME_SPOT_METRES);

/** An unclaimed shop with this name and place. The caller adds it to the world. */
export function newShop(world: World, body: Record<string, unknown>): Shop {
  const id = randomUUID();
  const name = trimmed(body.businessName);
  const city = trimmed(body.city);
  const slug = foldAccents(name)
    .replace(/[^a-z\d]+/g, "-")
    .replace(/^-|-$/g, "");
  const { lat, lng } = record(body.coordinates);
  const { timezone } = Object.values(places).find((place) => same(place.city, city)) ?? places.toronto;
  return {
    id,
    slug: slug && !findShop(world, slug) ? slug : id,
    name,
    staffIds: [],
    category: trimmed(body.category) || "general",
    summary: "",
    place: {
      city,
      region: trimmed(body.province),
      country: trimmed(body.country),
      lat: number(lat),
      lng: number(lng),
      timezone,
    },
    address: trimmed(body.address),
    phone: trimmed(body.phone) || undefined,
    website: trimmed(body.website) || undefined,
    offerings: [],
    createdAt: Date.now(),
  };
}

/** Members' takes on shops, and the list of shops by reputation. */
export const shopReputation = (world: World) =>
  new Hono()
    .get("/shops", (c) => {
      const { q = "", city = "", province = "", sort, include } = c.req.query();
      const found = world.shops
        .filter(
          ({ name, slug, place, provisional }) =>
            !provisional && [name, slug, place.city].some((words) => has(words, q)),
        )
        .filter(({ place }) => has(place.city, city) && has(place.region, province))
        .map((shop) => ({ shop, rep: repOf(world, shop) }))
        .filter(({ rep }) => rep.members > 0 || q.trim() || include === "empty")
        .sort((a, b) => (sort === "rep" ? b.rep.score - a.rep.score : 0) || a.shop.name.localeCompare(b.shop.name));
      const { page, next } = pageOf(c, found, { usual: 50 });
      const shops = page.map(({ shop }) => showShopCard(world, shop, c.req.url));
      return c.json({ success: true, data: { shops, nextToken: next ?? undefined } });
    })
    .post("/shops/suggest", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const shop = newShop(world, body);
      const { city, region, country } = shop.place;
      if (shop.name.length < 2 || shop.name.length > 120 || !city || !region || !country) {
        return refuse(c, 400, "INCOMPLETE", "A shop needs a name, a city, a province or state and a country.");
      }
      const listed = body.force !== true && world.shops.find((other) => isDuplicate(shop, other));
      if (listed) {
        const existing = showShopCard(world, listed, c.req.url);
        return c.json({ success: false, code: "DUPLICATE", error: "That shop is already listed", existing }, 409);
      }
      world.shops.push(shop);
      return c.json({ success: true, data: { shop: showShopCard(world, shop, c.req.url) } }, 201);
    })
    .get("/shops/:shopId", maybeMember(world), withShop(world), (c) => {
      const { shop, memberId } = c.var;
      return c.json({
        success: true,
        data: { shop: showShopCard(world, shop, c.req.url), viewer: showViewer(shop, memberId) },
      });
    })
    .get("/shops/:shopId/rep", withShop(world), (c) =>
      c.json({ success: true, data: { rep: repOf(world, c.var.shop) } }),
    )
    .route("/", shopTakes(world));
