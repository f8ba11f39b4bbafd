import { isYes, record } from "@/lib/read";
import { storedNumber } from "./typedNumbers.rules";

export const MILEAGE_TOGGLE_LABEL = "Show mileage publicly";
export const MILEAGE_TOGGLE_HINT_PUBLIC = "Anyone who can see this car sees its mileage.";
export const MILEAGE_TOGGLE_HINT_PRIVATE = "Only you can see the mileage.";

/** Works for both cars and builds. */
export const isMileagePrivate = (carOrBuild: unknown) => isYes(record(carOrBuild).mileagePrivate);

export const mileageLabel = (carOrBuild: unknown, label = "Mileage") =>
  isMileagePrivate(carOrBuild) ? `${label} (only you)` : label;

/** The mileage in the device's number format. Null when it is missing or 0. */
export function mileageText(car: unknown) {
  const km = storedNumber(record(car).mileage);
  return km ? `${km.toLocaleString()} km` : null;
}
