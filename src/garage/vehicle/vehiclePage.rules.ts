import { type Raw, text } from "@/lib/read";
import { dotted } from "@/lib/text";
import { encoded } from "@/lib/url";
import { isActiveJob, type ServiceJob } from "@/shops/jobs/jobs.rules";
import { isMileagePrivate, mileageLabel, mileageText } from "../mileage.rules";
import {
  type FactorySpecs,
  factoryRows,
  type SpecField,
  type SpecMerge,
  type SpecRow,
} from "../specs/factorySpecs.rules";
import { modificationsOf, priceOfMod, rolesOf } from "../vehicle.rules";
import { vehicleRoleLabel } from "../vocabulary.rules";

const SPEC_ORDER: SpecField[] = [
  "transmission",
  "drivetrain",
  "horsepower",
  "torque",
  "displacement",
  "configuration",
  "aspiration",
  "fuelType",
];

export function specRowsOf(
  car: Raw,
  { merge, specs }: { merge: SpecMerge; specs: FactorySpecs | null },
  isOwner: boolean,
): SpecRow[] {
  const roles = rolesOf(car).filter((role) => role.trim());
  return [
    { label: "Trim", value: text(car.trim) },
    { label: "Colour", value: text(car.color) },
    { label: mileageLabel(car), value: isOwner || !isMileagePrivate(car) ? (mileageText(car) ?? "") : "" },
    ...factoryRows(merge, specs, SPEC_ORDER, { displacement: "Engine" }),
    { label: "Role", value: roles.map(vehicleRoleLabel).join(", ") },
  ].filter(({ value }) => value);
}

export function shownModifications(car: Raw) {
  const mods = modificationsOf(car)
    .filter(({ name }) => text(name))
    .map((mod, key) => ({
      key,
      name: text(mod.name),
      line: dotted(text(mod.brand), text(mod.category)) || "—",
      price: priceOfMod(mod),
    }));
  return { mods, invested: mods.reduce((sum, { price = 0 }) => sum + price, 0) };
}

/** `jobs` must be sorted with the newest first. */
export const runningJobOf = (jobs: ServiceJob[], vehicleId: string) =>
  jobs.find((job) => job.vehicleId === vehicleId && (isActiveJob(job) || job.status === "dropoff_requested")) ?? null;

/** The car's page on the web site, for reports. */
export const carContextUrl = (vehicleId: string, ownerId: string) =>
  `/my-garage/${encoded(vehicleId)}?owner=${encoded(ownerId)}`;
