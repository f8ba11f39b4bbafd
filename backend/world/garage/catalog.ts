import { fold } from "@/lib/text";
import { MAKES } from "./makes";

const COUNTRIES: Record<string, string> = {
  AU: "Australia",
  DE: "Germany",
  GB: "United Kingdom",
  IT: "Italy",
  JP: "Japan",
  KR: "South Korea",
  SE: "Sweden",
  US: "United States",
};

const flagOf = (code: string) => String.fromCodePoint(...[...code].map((letter) => 0x1f1a5 + letter.charCodeAt(0)));

const yearsOf = (ranges: string) =>
  ranges.split(" ").flatMap((range) => {
    const [first, last] = range.split("-");
    const end = Number(last) || new Date().getFullYear() + 1;
    return Array.from({ length: end - Number(first) + 1 }, (_, n) => Number(first) + n);
  });

export const modelIdOf = (make: string, model: string) => `${fold(make)}-${fold(model)}`;

export const catalogMakes = () =>
  Object.entries(MAKES).map(([name, { country }]) => ({
    id: fold(name),
    name,
    country: COUNTRIES[country],
    countryFlag: flagOf(country),
  }));

const findMake = (makeId: string) => Object.entries(MAKES).find(([name]) => fold(name) === makeId);

/** Undefined when the make is unknown. */
export function catalogModels(makeId: string) {
  const [makeName = "", make] = findMake(makeId) ?? [];
  return make?.models.split("\n").map((line) => {
    const [name = "", years = "", category, trims] = line.trim().split(" | ");
    return {
      id: modelIdOf(makeName, name),
      name,
      makeId,
      makeName,
      category,
      years: yearsOf(years),
      trims: trims?.split(", "),
    };
  });
}

/** The catalog's model for these names, whatever their spelling. */
export const findModel = (make: string, model: string) =>
  catalogModels(fold(make))?.find(({ id }) => id === modelIdOf(make, model));

/** All models of a make have the same colours. */
export const catalogColors = (makeId: string) =>
  findMake(makeId)?.[1]
    .colors.split(", ")
    .map((written) => {
      const [name = "", finish] = written.split("/");
      return { id: fold(name), name, finish, isPremium: finish !== undefined };
    });
