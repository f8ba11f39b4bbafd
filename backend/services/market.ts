import { Hono } from "hono";
import { iso, limitOf } from "../answers";
import { pictureUrl } from "../pictures";
import type { Listing, World } from "../world/world";
import { shownHome } from "./rights";
import { findMember, personOf } from "./users/people";

/** What members sell to each other. */
export function market(world: World) {
  function show(listing: Listing, url: string) {
    const { id, title, words, category, condition, price, type = "part", pictures, sellerId, createdAt } = listing;
    const { city, region } = shownHome(findMember(world, sellerId)) ?? {};
    return {
      id,
      title,
      description: words,
      category,
      condition,
      price,
      type,
      images: pictures.map((picture) => ({ url: pictureUrl(picture, url) })),
      location: { city, province: region },
      userId: sellerId,
      sellerInfo: personOf(world, sellerId, url),
      createdAt: iso(createdAt),
    };
  }

  return new Hono().get("/items", (c) => {
    const { catalogPartId } = c.req.query();
    const newest = world.listings
      .filter((listing) => !catalogPartId || listing.catalogPartId === catalogPartId)
      .sort((one, other) => other.createdAt - one.createdAt);
    const page = newest.slice(0, limitOf(c, 40));
    return c.json({ success: true, data: { items: page.map((listing) => show(listing, c.req.url)) } });
  });
}
