import { type Raw, record, text } from "@/lib/read";

/** Older records store a make or model as `{name}`. */
export const nameOf = (value: unknown) => text(value) || text(record(value).name);

export const carNames = (car: Raw) => ({
  make: text(car.makeName) || nameOf(car.make),
  model: text(car.modelName) || nameOf(car.model),
});

/** Year, make and model, as far as they are known. */
export function carName(car: Raw, nameless = "") {
  const { make, model } = carNames(car);
  const year = typeof car.year === "number" ? String(car.year || "") : text(car.year);
  return [year, make, model].filter((part) => part.trim()).join(" ") || nameless;
}

export const garageCarName = (car: Raw) => carName(car, "Your car");
