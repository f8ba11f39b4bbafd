import { type Raw, record, text } from "@/lib/read";
import { engineFigure } from "./factorySpecs.rules";

/** Sorted by weight. The weights add up to 100. */
const COMPLETENESS_FIELDS = [
  { key: "photo", label: "a photo", weight: 20, section: "photos" },
  { key: "description", label: "a few words about it", weight: 10, section: "basics" },
  { key: "color", label: "the colour", weight: 8, section: "basics" },
  { key: "mileage", label: "the mileage", weight: 8, section: "basics" },
  { key: "horsepower", label: "horsepower", weight: 8, section: "specs" },
  { key: "trim", label: "the trim", weight: 6, section: "basics" },
  { key: "transmission", label: "the transmission", weight: 6, section: "specs" },
  { key: "drivetrain", label: "the drivetrain", weight: 6, section: "specs" },
  { key: "torque", label: "torque", weight: 5, section: "specs" },
  { key: "displacement", label: "the engine", weight: 5, section: "specs" },
  { key: "features", label: "its features", weight: 5, section: "features" },
  { key: "mods", label: "a modification", weight: 5, section: "mods" },
  { key: "fuelType", label: "the fuel type", weight: 4, section: "specs" },
  { key: "role", label: "what it is for", weight: 4, section: "basics" },
] as const;

type ScoredField = (typeof COMPLETENESS_FIELDS)[number];

export type Completeness = {
  percent: number;
  filled: string[];
  missing: ScoredField[];
  next: ScoredField | null;
  /** The keys for which only the factory specs have a value. */
  factoryFilled: string[];
};

function isPresent(value: unknown) {
  if (typeof value === "string") return value.trim() !== "";
  if (typeof value === "number") return Number.isFinite(value) && value > 0;
  return Array.isArray(value) ? value.length > 0 : !!value;
}

function ownerGave(car: Raw, key: ScoredField["key"]) {
  switch (key) {
    case "photo":
      return (
        [car.images, car.imageUrls, car.primaryImageUrl, car.primaryImage].some(isPresent) || Number(car.imageCount) > 0
      );
    case "features":
      return isPresent(car.features) || isPresent(car.tags);
    case "mods":
      return Array.isArray(car.modifications) && car.modifications.some((mod) => text(mod).trim() || record(mod).name);
    case "role":
      return isPresent(car.vehicleRole);
    case "horsepower":
    case "torque":
    case "displacement":
    case "fuelType":
      return isPresent(engineFigure(car, key) ?? car[key]);
    default:
      return isPresent(car[key]);
  }
}

export function vehicleCompleteness(vehicle: unknown, spec?: Raw | null): Completeness {
  const open = COMPLETENESS_FIELDS.filter(({ key }) => !ownerGave(record(vehicle), key));
  const fromFactory = open.filter(({ key, section }) => section === "specs" && isPresent(spec?.[key]));
  const missing = open.filter((field) => !fromFactory.includes(field));
  const filled = COMPLETENESS_FIELDS.filter((field) => !missing.includes(field));
  return {
    percent: filled.reduce((sum, { weight }) => sum + weight, 0),
    filled: filled.map(({ key }) => key),
    missing,
    next: missing[0] ?? null,
    factoryFilled: fromFactory.map(({ key }) => key),
  };
}

export function completenessTone(percent: number) {
  if (percent >= 100) return "complete";
  if (percent >= 70) return "solid";
  return percent >= 35 ? "started" : "stub";
}

export function completenessLine({ percent, next }: Completeness) {
  if (percent >= 100) return "Complete";
  return next ? `${percent}% complete · add ${next.label}` : `${percent}% complete`;
}

export const factoryNote = ({ factoryFilled }: Completeness) =>
  factoryFilled.length ? "Factory specs loaded · add yours if it's modified" : "";
