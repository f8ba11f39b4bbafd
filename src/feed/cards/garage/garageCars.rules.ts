import { list, type Raw, text } from "@/lib/read";
import { garagePhotoOf, type PicturedCar, type StockPhoto } from "@/services/garage/stockPhotos.rules";
import { optimized } from "@/ui/pictures/pictureUrls.rules";
import type { FeedItem } from "../../feed.rules";

export const GARAGE_CAR_KIND = "garage_car";
export const CAR_COMMENT_MAX = 1000;

/** A car as included in a feed item. */
export type GarageCar = Raw & { id: string };

/** `stock` is set when the photo shows another car of the same model. */
export type GarageTile = { car: GarageCar; url: string; stock: StockPhoto | null };

export const isGarageKind = (item: FeedItem | null | undefined) => item?.contentType === GARAGE_CAR_KIND;

export const garageCars = ({ cars }: Raw) => list(cars, (car) => (text(car.id) ? (car as GarageCar) : null));

export const isGarageFeedItem = (item: FeedItem | null | undefined) =>
  !!item && isGarageKind(item) && text(item.ownerId) !== "" && garageCars(item).length > 0;

/** The number of added cars, of which the service may list only some. */
export function garageCarCount(item: Raw) {
  const listed = garageCars(item).length;
  const count = typeof item.carCount === "number" && Number.isFinite(item.carCount) ? Math.floor(item.carCount) : 0;
  return Math.max(count, listed);
}

const NAMELESS = "A car";

const words = (...parts: unknown[]) => parts.map((part) => text(part).trim()).filter(Boolean);

export function garageCarTitle({ title, year, make, model, trim }: Raw) {
  const when = Number(year);
  const shownYear = Number.isInteger(when) && when > 0 ? String(when) : "";
  return text(title).trim() || words(shownYear, make, model, trim).join(" ") || NAMELESS;
}

export const garageCarSubtitle = ({ trim, color }: Raw) => words(trim, color).join(" · ");

export const articleFor = (noun: string) => (/^[aeiou]/i.test(noun.trim()) ? "an" : "a");

/** Describes what the owner did, without their name, which the card shows before it. */
export function garageHeadline(item: Raw) {
  const count = garageCarCount(item);
  const [car] = garageCars(item);
  if (count > 1 || !car) return `added ${count} cars to their garage`;
  const title = garageCarTitle(car);
  return title === NAMELESS ? "added a car to their garage" : `added ${articleFor(title)} ${title} to their garage`;
}

/** The route to a car. For other members' cars it includes the owner's id. */
export function garageCarRoute({ id, ownerId }: GarageCar, viewerId?: string | null, { comments = false } = {}) {
  const owner = text(ownerId);
  const isOwn = !!viewerId && viewerId === owner;
  return {
    pathname: "/vehicle/[id]" as const,
    params: { id, ...(!isOwn && owner && { owner }), ...(comments && { comments: "1" }) },
  };
}

export function carCommentDraft(said: string | null | undefined) {
  const content = (said ?? "").trim();
  if (!content) return { error: "Write something first" };
  return content.length > CAR_COMMENT_MAX ? { error: `Keep it under ${CAR_COMMENT_MAX} characters` } : { content };
}

/** The cars whose photos the card shows. */
export const shownCars = (item: Raw) => garageCars(item).slice(0, garageCarCount(item) > 1 ? undefined : 1);

export const stockVehicleOf = ({ make, model, year, image }: Raw): PicturedCar => ({
  make: text(make),
  model: text(model),
  year: typeof year === "number" ? year : null,
  imageUrl: text(image),
});

export const garageCardTiles = (cars: readonly GarageCar[], stockPhotos: readonly (StockPhoto | null)[]) =>
  cars.flatMap((car, n): GarageTile[] => {
    const photo = garagePhotoOf(stockVehicleOf(car), stockPhotos[n]);
    if (!photo) return [];
    return [{ car, stock: photo.stock, url: photo.stock ? photo.url : (optimized(photo.url) ?? photo.url) }];
  });
