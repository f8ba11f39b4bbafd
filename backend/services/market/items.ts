import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { countOf, numeric, oneOf, text, trimmed } from "@/lib/read";
import { CONDITIONS } from "@/market/sell/sell.rules";
import { limitOf, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { Listing, World } from "../../world/world";
import { matching } from "../search/matching";
import { makePhotoUpload } from "../uploads";
import { cents, findListing, hasSeller, isForSale, markSold, picturesOf, showListing } from "./listings";

/** The sell screen asks for no shipping charge, so every listing that ships has this one, in dollars. */
const FLAT_SHIPPING = 20;

const gone = (c: Context) => refuse(c, 404, "LISTING_UNAVAILABLE", "This listing isn't available.");

/** Listings: for anyone to browse, and for their sellers to manage. */
export function items(world: World) {
  const newestFirst = () => [...world.listings].sort((a, b) => b.createdAt - a.createdAt);
  const showAll = (c: Context, found: Listing[]) =>
    c.json({ success: true, data: { items: found.map((listing) => showListing(world, listing, c.req.url)) } });

  function own(c: Context, id: unknown) {
    const listing = findListing(world, id);
    return listing?.sellerId === c.get("memberId") ? listing : undefined;
  }

  return new Hono()
    .get("/items", (c) => {
      const { catalogPartId, search } = c.req.query();
      const named = search
        ? matching(newestFirst(), search, ({ title, words, category, fits }) => [
            title,
            words,
            category,
            fits?.make,
            fits?.model,
          ])
        : newestFirst();
      const found = named.filter(
        (listing) =>
          isForSale(listing) &&
          hasSeller(world, listing) &&
          (!catalogPartId || listing.catalogPartId === catalogPartId),
      );
      return showAll(c, found.slice(0, limitOf(c, 40)));
    })
    .get("/items/:id", (c) => {
      const listing = findListing(world, c.req.param("id"));
      return isForSale(listing) ? c.json({ success: true, data: showListing(world, listing, c.req.url) }) : gone(c);
    })
    .get("/my-items", membersOnly(world), (c) =>
      showAll(
        c,
        newestFirst().filter(({ sellerId }) => sellerId === c.var.memberId),
      ),
    )
    .post("/items", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const title = trimmed(body.title);
      const price = cents(numeric(body.price) ?? 0) / 100;
      const condition = oneOf(CONDITIONS, body.condition);
      if (!title || !condition || price <= 0 || price > 999_999)
        return refuse(c, 400, "BAD_REQUEST", "A listing needs a title, a condition and a price under $1,000,000.");
      const listing: Listing = {
        id: randomUUID(),
        sellerId: c.var.memberId,
        title,
        words: trimmed(body.description),
        category: trimmed(body.category),
        condition,
        price,
        status: "active",
        quantity: countOf(body.quantity) || 1,
        shippingCost: body.shippingAvailable === true ? FLAT_SHIPPING : undefined,
        place: { city: trimmed(body.sellerCity), region: trimmed(body.sellerState) || undefined },
        fits: {
          year: numeric(body.vehicleYear) ?? undefined,
          make: trimmed(body.vehicleMake),
          model: trimmed(body.vehicleModel),
        },
        catalogPartId: text(body.catalogPartId) || undefined,
        pictures: [],
        createdAt: Date.now(),
      };
      world.listings.push(listing);
      return c.json({ success: true, data: { item: showListing(world, listing, c.req.url) } }, 201);
    })
    .put("/items/:id", membersOnly(world), async (c) => {
      const listing = own(c, c.req.param("id"));
      if (!listing) return gone(c);
      const status = oneOf(["active", "draft", "sold"] as const, (await readJson(c)).status);
      if (!status || (status !== "sold" && !listing.quantity))
        return refuse(c, 400, "BAD_STATUS", "That can't be done with this listing.");
      if (status === "sold") markSold(world, listing);
      else listing.status = status;
      return c.json({ success: true });
    })
    .post("/upload-url", membersOnly(world), async (c) => {
      const { itemId, imageType } = await readJson(c);
      const listing = own(c, itemId);
      if (!listing) return gone(c);
      const made = makePhotoUpload(world, c.req.url, c.var.memberId, text(imageType));
      if (!made) return refuse(c, 400, "BAD_TYPE", "Only photos can be added.");
      listing.pictures.push(made.fileUrl);
      return c.json({ success: true, data: { uploadUrl: made.uploadUrl } });
    });
}

/** Products that posts link to by an affiliate code. */
export const affiliate = (world: World) =>
  new Hono()
    .get("/products", (c) => {
      const codes = (c.req.query("codes") ?? "").split(",").slice(0, 20);
      const found = world.listings.flatMap((listing) => {
        const { id, affiliateCode: code, title, price } = listing;
        if (!code || !codes.includes(code) || !isForSale(listing) || !hasSeller(world, listing)) return [];
        return [
          [code, { code, itemId: id, title, price, image: pictureUrl(picturesOf(world, listing)[0], c.req.url) }],
        ];
      });
      return c.json({ success: true, products: Object.fromEntries(found) });
    })
    // Nothing here pays commission, so taps aren't counted.
    .post("/track/:code", (c) => c.json({ success: true }));
