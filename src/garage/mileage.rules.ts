import { isYes, record } from "@/lib/read";
import { storedNumber } from "./typedNumbers.rules";

export const MILEAGE_TOGGLE_LABEL = "Show mileage publicly";
export const MILEAGE_TOGGLE_HINT_PUBLIC = "Anyone who can see this car sees its mileage.";
export const MILEAGE_TOGGLE_HINT_PRIVATE = "Only you can see the mileage.";

/** For a car or a build. */
export const isMileagePrivate = (carOrBuild: unknown) => isYes(record(carOrBuild).mileagePrivate);

export const mileageLabel = (carOrBuild: unknown, label = "Mileage") =>
  isMileagePrivate(carOrBuild) ? `${label} (only you)` : label;

/** With the device's digit grouping. Null for none or 0. */
export function mileageText(car: unknown) {
  const km = storedNumber(record(car).mileage);
  return km ? `${km.toLocaleString()} km` : null;
}
