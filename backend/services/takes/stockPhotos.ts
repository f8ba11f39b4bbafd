import { Hono } from "hono";
import { STOCK_BATCH_MAX, stockPhotoKey } from "@/services/garage/stockPhotos.rules";
import { pictureUrl } from "../../pictures";
import type { Car, World } from "../../world/world";
import { canSeeCar } from "../rights";

const withoutYear = (key: string | null) => key?.split("@")[0];

/** Only the demo's own photos can be stock photos. Members' uploads and hidden cars can't. */
const isStock = (car: Car) => canSeeCar(car) && car.pictures[0]?.includes("/") === false;

/** A stock photo for each requested car model, where the demo has one. */
export const stockPhotos = (world: World) =>
  new Hono().get("/stock-photos", (c) => {
    const keys = (c.req.query("cars") ?? "").split(",").slice(0, STOCK_BATCH_MAX);
    const photos = keys.flatMap((key) => {
      const same = world.cars.find((car) => isStock(car) && withoutYear(stockPhotoKey(car)) === withoutYear(key));
      const url = pictureUrl(same?.pictures[0], c.req.url);
      return url ? [[key, { stock: true, url, author: "Zentrova", license: "Demo", filePageUrl: url }]] : [];
    });
    return c.json({ success: true, data: { photos: Object.fromEntries(photos) } });
  });
