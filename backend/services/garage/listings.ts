import { Hono } from "hono";
import { limitOf, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Car, World } from "../../world/world";
import { shownHome } from "../rights";
import { findMember, goneAs, personOf } from "../users/people";
import { showCar } from "./show";

/** Cars for sale, which anyone may read. */
export function listings(world: World) {
  /** Why a car has no listing to show. */
  function goneCode(car: Car) {
    if (car.hidden) return "LISTING_UNAVAILABLE";
    if (car.askingPrice === undefined) return "NOT_FOR_SALE";
    const seller = findMember(world, car.ownerId);
    return !seller || goneAs(world, seller) ? "SELLER_UNAVAILABLE" : null;
  }

  function show(car: Car, url: string) {
    const { shopId, ...terms } = car.sale ?? {};
    const shop = world.shops.find(({ id }) => id === shopId);
    const place = shop?.place ?? shownHome(findMember(world, car.ownerId));
    return {
      ...showCar(car, undefined, url),
      ...terms,
      imageCount: car.pictures.length,
      saleLocation: place && { city: place.city, state: place.region },
      seller: personOf(world, car.ownerId, url),
      boothSnapshot: shop && {
        id: shop.id,
        businessName: shop.name,
        avatar: pictureUrl(shop.sign, url),
        verified: shop.verified === true,
      },
    };
  }

  return new Hono()
    .get("/by-booth/:shopId", (c) => {
      const all = world.cars.filter((car) => car.sale?.shopId === c.req.param("shopId") && !goneCode(car));
      const offset = Math.max(0, Math.floor(Number(c.req.query("offset"))) || 0);
      const limit = limitOf(c, 24);
      const vehicles = all.slice(offset, offset + limit).map((car) => show(car, c.req.url));
      return c.json({
        vehicles,
        pagination: { offset, limit, total: all.length, hasMore: offset + limit < all.length },
      });
    })
    .get("/:id", (c) => {
      const car = world.cars.find(({ id }) => id === c.req.param("id"));
      if (!car) return refuse(c, 404, "LISTING_NOT_FOUND", "There is no such listing.");
      const code = goneCode(car);
      return code ? refuse(c, 404, code, "This listing is gone.") : c.json({ vehicle: show(car, c.req.url) });
    });
}
