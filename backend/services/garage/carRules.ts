// Which cars a club, meet, ticket or lobby admits. Kept apart from the app's rules: a mistake in a shared rule would
// go unseen on both sides.
import { list, record, text } from "@/lib/read";
import { fold } from "@/lib/text";
import { pictureUrl } from "../../pictures";
import type { Car, CarRestriction, CarRule, World } from "../../world/world";

const MOST_RULES = 20;
const MODS_SHOWN = 3;

const SAME_MAKES = [
  ["mercedes-benz", "mercedes", "mb", "merc"],
  ["volkswagen", "vw", "volkswagon"],
  ["land-rover", "landrover", "range-rover"],
  ["mini", "mini-cooper"],
  ["alfa-romeo", "alfa"],
  ["chevrolet", "chevy"],
];

const makeOf = (name: string) => SAME_MAKES.find((names) => names.includes(fold(name)))?.[0] ?? fold(name);

/** A request's `vehicleRestriction`; undefined when it restricts nothing. */
export function readRestriction(value: unknown): CarRestriction | undefined {
  const year = (bound: unknown) => (Number.isInteger(bound) ? Number(bound) : undefined);
  const rules = list(record(value).rules, ({ make, model, yearFrom, yearTo }) =>
    fold(text(make))
      ? { make: text(make), model: text(model) || undefined, yearFrom: year(yearFrom), yearTo: year(yearTo) }
      : null,
  ).slice(0, MOST_RULES);
  if (record(value).carsOnly === true) return { rules, carsOnly: true };
  return rules.length ? { rules } : undefined;
}

/** The model names that a car answers to: a Supra since 2020 is a GR Supra, and every GR Supra is a Supra. */
function modelsOf({ make, model, year }: Car) {
  const isNewSupra = fold(model) === "gr-supra" || (fold(model) === "supra" && year >= 2020);
  return makeOf(make) === "toyota" && isNewSupra ? ["supra", "gr-supra"] : [fold(model)];
}

const fits = (car: Car, { make, model, yearFrom = car.year, yearTo = car.year }: CarRule) =>
  makeOf(make) === makeOf(car.make) &&
  (!model || modelsOf(car).includes(fold(model))) &&
  yearFrom <= car.year &&
  car.year <= yearTo;

export const admitsCar = (restriction: CarRestriction | null | undefined, car: Car) =>
  !restriction?.rules.length || restriction.rules.some((rule) => fits(car, rule));

type Checked = { car: Car; code?: undefined } | { car?: undefined; code: string; error: string };

/** The member's own car that a request names, if it passes all restrictions. Otherwise the refusal. */
export function checkBroughtCar(
  world: World,
  memberId: string,
  vehicleId: unknown,
  ...restrictions: (CarRestriction | null | undefined)[]
): Checked {
  if (!vehicleId) return { code: "VEHICLE_REQUIRED", error: "Pick an eligible car from your garage." };
  if (typeof vehicleId !== "string") return { code: "VEHICLE_ID_INVALID", error: "That car could not be read." };
  const car = world.cars.find(({ id, ownerId }) => id === vehicleId && ownerId === memberId);
  if (!car || car.currentlyOwned === false)
    return { code: "VEHICLE_NOT_YOURS", error: "That car isn’t in your garage any more." };
  const passes = restrictions.every((restriction) => admitsCar(restriction, car));
  return passes ? { car } : { code: "CAR_INELIGIBLE", error: "That car doesn’t meet the rule." };
}

/** A car as those who review a member see it: never its VIN or price. */
export const verifiedCarOf = ({ year, make, model, trim, pictures, mods }: Car, requestUrl: string) => ({
  year,
  make,
  model,
  trim,
  image: pictureUrl(pictures[0], requestUrl),
  mods: mods.slice(0, MODS_SHOWN).map(({ name }) => name),
  modCount: mods.length,
});
