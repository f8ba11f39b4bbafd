import { list, type Raw, records, text, urlOf, withTexts } from "@/lib/read";
import { storedNumber } from "./typedNumbers.rules";

/**
 * A garage car as the service stores it. Its fields exist in several older formats, and an edit must send back the ones
 * that the app doesn't know. So the record is kept whole and read through the functions here.
 */
export type Vehicle = Raw & { id: string };

export const toVehicle = (raw: Raw): Vehicle | null =>
  raw.id ? { ...withTexts(raw, "nickname"), id: String(raw.id) } : null;

export const ownerIdOf = (car: Raw) =>
  text(car.userId) || text(car.ownerId) || text(car.userSub) || text(car.createdBy) || null;

export const yearOf = (car: Raw) => Number(car.year) || null;

const textsOf = (value: unknown) => (Array.isArray(value) ? value.filter((item) => typeof item === "string") : []);

export const rolesOf = ({ vehicleRole }: Raw) => (text(vehicleRole) ? [text(vehicleRole)] : textsOf(vehicleRole));

export const featuresOf = ({ tags }: Raw) => textsOf(tags);

export const modificationsOf = ({ modifications }: Raw) => records(modifications);

export const imagesOf = ({ images }: Raw): unknown[] => (Array.isArray(images) ? images : []);

/** The car's photo in pickers. */
export function photoOf(car: Raw) {
  const [primary] = list(car.images, (image) => (image.isPrimary === true && text(image.url)) || null);
  return text(car.primaryImageUrl) || primary || imagesOf(car).map(urlOf).find(Boolean) || null;
}

/** Older modifications store the price as `cost`. */
export const priceOfMod = ({ price, cost }: Raw) => storedNumber(price) ?? storedNumber(cost);
