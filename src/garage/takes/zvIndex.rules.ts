// The ZV index: a performance class and number that the service calculates for a car or a build.
import { isRecord, record, text } from "@/lib/read";
import { nameOf } from "../carName.rules";
import { modificationsOf } from "../vehicle.rules";

export type ZvIndexRequest = {
  make: string;
  model: string;
  year?: number;
  trim?: string;
  modelId?: string;
  horsepower?: number;
  modifications: { category: string; name: string }[];
};

export type ZvIndex = { zvi: number; classId: string; classLabel: string; label: string; race: boolean };

const MAX_HORSEPOWER = 3000;
const MAX_MODIFICATIONS = 200;

/** The highest plausible horsepower among all places where a record may store it. */
export function statedHorsepower(car: unknown) {
  const { specifications, engineSpecs, performanceSpecs } = record(car);
  const stated = [record(specifications).engine, specifications, engineSpecs, performanceSpecs]
    .map((figures) => record(figures).horsepower)
    .map((power) => (typeof power === "number" ? power : Number.parseFloat(text(power).replace(/,/g, ""))))
    .filter((power) => power > 0 && power <= MAX_HORSEPOWER);
  return stated.length ? Math.max(1, Math.round(Math.max(...stated))) : undefined;
}

export function zvIndexBody(value: unknown): ZvIndexRequest | null {
  const car = record(value);
  const make = nameOf(car.make).trim();
  const model = nameOf(car.model).trim();
  if (!make || !model) return null;
  const hasYear = car.year != null && car.year !== "" && Number.isInteger(Number(car.year));
  const horsepower = statedHorsepower(car);
  return {
    make,
    model,
    ...(hasYear && { year: Number(car.year) }),
    ...(text(car.trim) && { trim: text(car.trim) }),
    ...(text(car.modelId) && { modelId: text(car.modelId) }),
    ...(horsepower && { horsepower }),
    modifications: modificationsOf(car)
      .slice(0, MAX_MODIFICATIONS)
      .map(({ category, name, title }) => ({ category: text(category), name: text(name, text(title)) })),
  };
}

/** Changes only when the index might change. */
export function zvIndexKey(car: unknown) {
  const body = zvIndexBody(car);
  return body ? JSON.stringify(body) : "";
}

export const zvIndexText = (classLabel: string | null | undefined, zvi: number) =>
  `${(classLabel ?? "").toUpperCase()} · ${zvi}`;

export function asZvIndex(answer: unknown): ZvIndex | null {
  if (!isRecord(answer)) return null;
  const { zvi, classId, classLabel, label, race } = answer;
  if (typeof zvi !== "number" || !Number.isFinite(zvi)) return null;
  if (typeof classId !== "string" || typeof classLabel !== "string") return null;
  return { zvi, classId, classLabel, label: text(label) || zvIndexText(classLabel, zvi), race: race === true };
}
