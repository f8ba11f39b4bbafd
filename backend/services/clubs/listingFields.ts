// A club listing as requests describe it and as responses show it.
import { MAX_LISTING_PHOTOS, PART_CONDITIONS } from "@/clubs/sales/listings.rules";
import { numeric, type Raw, texts, trimmed } from "@/lib/read";
import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { ClubListing, ClubSaleItem, World } from "../../world/world";
import { isUploadOf } from "../uploads";
import { personOf } from "../users/people";

const MOST_CENTS = 1_000_000_000;

type Fields = Pick<ClubListing, "title" | "price" | "words" | "pictures" | "item">;
type Draft = Pick<ClubListing, "sellerId" | "pictures"> & { item: Pick<ClubSaleItem, "kind"> };

const optional = (value: unknown) => trimmed(value).slice(0, 60) || undefined;

export const carsForSale = (world: World, memberId: string) =>
  world.cars.filter(
    ({ ownerId, hidden, currentlyOwned }) => ownerId === memberId && !hidden && currentlyOwned !== false,
  );

function readItem(world: World, { sellerId, item }: Draft, body: Raw): ClubSaleItem | string {
  if (item.kind === "part") {
    const condition = PART_CONDITIONS.find(({ key }) => key === body.condition)?.key;
    if (!condition) return "Pick the part's condition.";
    return { kind: "part", condition, brand: optional(body.brand), catalogPartId: optional(body.catalogPartId) };
  }
  const year = numeric(body.year) ?? 0;
  const make = optional(body.make);
  const model = optional(body.model);
  if (year < 1885 || year > new Date().getFullYear() + 2 || !make || !model)
    return "Give the car’s year, make and model.";
  const carId = optional(body.vehicleId);
  if (carId && !carsForSale(world, sellerId).some(({ id }) => id === carId)) return "That car isn’t in your garage.";
  const mileage = numeric(body.mileage) ?? undefined;
  if (mileage !== undefined && mileage < 0) return "The mileage can't be negative.";
  const mileageUnit = body.mileageUnit === "mi" ? "mi" : "km";
  return { kind: "car", year, make, model, trim: optional(body.trim), mileage, mileageUnit, carId };
}

/** The fields of a new or edited listing, or what is wrong with them. */
export function readListing(world: World, draft: Draft, body: Raw, url: string): Fields | string {
  const item = readItem(world, draft, body);
  if (typeof item === "string") return item;
  const title =
    trimmed(body.title) || (item.kind === "car" ? `${item.year} ${item.make} ${item.model}`.slice(0, 100) : "");
  const price = Math.round((numeric(body.price) ?? 0) * 100);
  const words = trimmed(body.description);
  if (!title || title.length > 100) return "A title has 1 to 100 characters.";
  if (price <= 0 || price > MOST_CENTS) return "Set a price between $0.01 and $10,000,000.";
  if (words.length > 2000) return "Keep the details to 2000 characters.";
  const shown = draft.pictures.map((picture) => pictureUrl(picture, url));
  const pictures = texts(body.photos).map((photo) => draft.pictures[shown.indexOf(photo)] ?? photo);
  if (pictures.length > MAX_LISTING_PHOTOS) return `A listing takes ${MAX_LISTING_PHOTOS} photos at most.`;
  const isAllowed = (picture: string) => draft.pictures.includes(picture) || isUploadOf(world, draft.sellerId)(picture);
  return pictures.every(isAllowed) ? { title, price, words, pictures, item } : "Upload the photos first.";
}

function showItem(world: World, { sellerId, item }: ClubListing) {
  if (item.kind === "part") return item;
  const { carId, ...car } = item;
  return { ...car, vehicleId: carsForSale(world, sellerId).find(({ id }) => id === carId)?.id };
}

export function showListing(world: World, listing: ClubListing, viewerId: string, url: string) {
  const { id, clubId, sellerId, status, closedReason, removalReason, title, price, words, pictures } = listing;
  return {
    ...showItem(world, listing),
    id,
    clubId,
    sellerId,
    seller: personOf(world, sellerId, url),
    mine: sellerId === viewerId,
    status,
    closedReason,
    removalReason,
    title,
    price: price / 100,
    currency: "CAD",
    description: words,
    photos: pictures.map((picture) => pictureUrl(picture, url)),
    createdAt: iso(listing.createdAt),
    updatedAt: iso(listing.updatedAt),
  };
}
