import { type Context, Hono } from "hono";
import { refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { maybeMember, membersOnly } from "../../tokens";
import type { Shop, World } from "../../world/world";

/** Shops, and at one address everything that their people do; the query names it. */
export function providers(world: World) {
  function show(shop: Shop, viewerId: string | undefined, url: string) {
    const { id, slug, name, category, summary, ownerId, place, address, phone, established, verified } = shop;
    const ratings = world.reviews.filter(({ shopId }) => shopId === id).map(({ rating }) => rating);
    const sum = ratings.reduce((total, rating) => total + rating, 0);
    const followers = world.interactions.filter(
      (one) => one.kind === "bookmark" && one.contentType === "service" && one.contentId === id,
    );
    return {
      id,
      slug,
      businessName: name,
      category,
      description: summary,
      aboutText: summary,
      avatar: pictureUrl(shop.sign, url),
      coverImage: pictureUrl(shop.cover, url),
      location: {
        address,
        city: place.city,
        province: place.region,
        country: place.country,
        coordinates: { lat: place.lat, lng: place.lng },
      },
      phone,
      established,
      verified: verified === true,
      rating: ratings.length > 0 ? sum / ratings.length : 0,
      reviewCount: ratings.length,
      followerCount: followers.length,
      status: ownerId ? "ACTIVE" : "UNCLAIMED",
      ...(viewerId && { isOwner: viewerId === ownerId }),
    };
  }

  function ownShops(c: Context, memberId: string) {
    const own = world.shops.filter(({ ownerId }) => ownerId === memberId);
    return own.map((shop) => ({ ...show(shop, memberId, c.req.url), myRole: "owner" }));
  }

  return new Hono()
    .get("/providers/:id", maybeMember(world), (c) => {
      const shop = world.shops.find(({ id, slug }) => [id, slug].includes(c.req.param("id")));
      if (!shop) return refuse(c, 404, "NOT_FOUND", "This shop is gone.");
      return c.json({ success: true, data: { provider: show(shop, c.var.memberId, c.req.url) } });
    })
    .get("/", membersOnly(world), (c) => {
      const own = ownShops(c, c.var.memberId);
      switch (c.req.query("_vmAction")) {
        case "getMyBooths":
          return c.json({ success: true, data: own });
        case "getMyBooth":
          return c.json({ success: true, booth: own[0] ?? null });
        default:
          return refuse(c, 400, "UNKNOWN_ACTION", "That can't be done here.");
      }
    });
}
