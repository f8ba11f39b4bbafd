import { Hono } from "hono";
import { pageOf } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Shop, World } from "../../world/world";

/** What members think of shops, and the list of shops by it. */
export const shopReputation = (world: World) => {
  function repOf({ id }: Shop) {
    const ratings = world.reviews.filter(({ shopId }) => shopId === id).map(({ rating }) => rating);
    const score = ratings.reduce((sum, rating) => sum + (rating - 3) * 5, 0);
    return { score, members: ratings.length, takeCount: ratings.length };
  }

  return new Hono().get("/shops", (c) => {
    const { q = "", city = "", province = "", sort, include } = c.req.query();
    const has = (value: string, wanted: string) => value.toLowerCase().includes(wanted.trim().toLowerCase());

    const found = world.shops
      .filter(({ name, slug, place }) => (has(name, q) || has(slug, q)) && has(place.city, city))
      .filter(({ place }) => has(place.region, province))
      .map((shop) => ({ shop, rep: repOf(shop) }))
      .filter(({ rep }) => rep.members > 0 || q.trim() || include === "empty")
      .sort((a, b) => (sort === "rep" ? b.rep.score - a.rep.score : 0) || a.shop.name.localeCompare(b.shop.name));

    const { page, next } = pageOf(c, found, { usual: 50 });
    const shops = page.map(({ shop, rep }) => ({
      id: shop.id,
      slug: shop.slug,
      businessName: shop.name,
      city: shop.place.city,
      province: shop.place.region,
      country: shop.place.country,
      category: shop.category,
      description: shop.summary,
      avatar: pictureUrl(shop.sign, c.req.url),
      coverImage: pictureUrl(shop.cover, c.req.url) ?? null,
      status: shop.ownerId ? "ACTIVE" : "UNCLAIMED",
      claimed: !!shop.ownerId,
      verified: shop.verified === true,
      surfaced: rep.members > 0,
      rep,
    }));
    return c.json({ success: true, data: { shops, nextToken: next ?? undefined } });
  });
};
