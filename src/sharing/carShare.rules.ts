import { carName } from "@/garage/carName.rules";
import { isYes, type Raw, record, text } from "@/lib/read";
import { shareItemFor } from "./items.rules";
import { type OutsideShare, profileUrl } from "./profileShare.rules";
import { shareUrl } from "./shareRefs.rules";

/** How the viewer opened the car: from another member's garage, as a listing, or from their own garage. */
export type CarContext = { visiting: boolean; asListing: boolean; ownerParam?: string | null; mySub?: string | null };

/** The address of a car's listing; null unless the car is for sale. */
export function listingUrl(car: unknown) {
  const { id, isForSale, status } = record(car);
  const hasEnded = ["sold", "archived"].includes(text(status).toLowerCase());
  return id && isYes(isForSale) && !hasEnded ? shareUrl({ kind: "vehicle", id: String(id) }) : null;
}

export const isVehicleForSale = (car: unknown) => listingUrl(car) !== null;

/**
 * The link and text for sharing a car. A car that isn't for sale has no public page, so its owner's profile is linked.
 */
export function carShare(car: Raw, username: string | null | undefined): OutsideShare | null {
  const name = carName(car, "A car");
  const listing = listingUrl(car);
  const profile = profileUrl(username);
  if (listing) return { message: `${name} for sale on Zentrova`, url: listing };
  return profile ? { message: `${name} — in @${text(username).trim()}'s garage on Zentrova`, url: profile } : null;
}

export function carOwnerId(car: Raw, { visiting, asListing, ownerParam, mySub }: CarContext) {
  if (visiting) return ownerParam || null;
  return (asListing ? text(car.userId) || text(car.ownerId) || ownerParam : mySub) || null;
}

export const carSendItem = (car: Raw, context: CarContext) =>
  isVehicleForSale(car) ? shareItemFor("vehicle", { id: car.id, ownerId: carOwnerId(car, context) }) : null;
