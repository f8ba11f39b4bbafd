import { metresBetween } from "@/lib/distance";
import { foldAccents } from "../../../src/lib/text";
import { type Found, places } from "./gazetteer";

export type Point = { lat: number; lng: number };

const wordsOf = (text: string) =>
  foldAccents(text)
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean);

const fullName = ({ name, code = "", within }: Found) =>
  [name, code.slice(3), ...within.flatMap((area) => [area.name, area.code?.slice(-2) ?? ""])].join(" ");

/** Whether each typed word begins a word of the place's full name. The first must begin one of its own name. */
function matches(place: Found, typed: string[]) {
  const words = wordsOf(fullName(place));
  const [first = ""] = typed;
  return (
    wordsOf(place.name).some((word) => word.startsWith(first)) &&
    typed.every((part) => words.some((word) => word.startsWith(part)))
  );
}

/**
 * A house for "12 Main St Toronto". There is no list of houses, so it gets a point near the middle of the named town,
 * or of the closest one.
 */
function houseFor(query: string, near?: Point): Found[] {
  const [, house, rest = ""] = query.trim().match(/^#?(\d+[a-z]?(?:-\d+)?),? +(.{3,})$/i) ?? [];
  if (!house) return [];
  const typed = wordsOf(rest);
  const cities = places.filter(({ kind }) => kind === "place");
  const named = cities.find(({ name }) => {
    const words = wordsOf(name);
    return words.every((word) => typed.indexOf(word) > 0);
  });
  const city = named ?? (near ? nearest(near, ["place"]) : undefined) ?? cities[0];
  if (!city) return [];
  const street = rest.split(new RegExp(`,|\\s${city.name}`, "i"))[0]?.trim() || rest;
  const name = street.replace(/(^|\s)\p{L}/gu, (letter) => letter.toUpperCase());
  const spread = (wordsOf(name).join("").length + Number.parseInt(house, 10)) % 17;
  const place = { lat: city.lat + (spread - 8) / 1500, lng: city.lng + (8 - (spread % 11)) / 900 };
  return [{ kind: "address", name, house, ...place, within: [city, ...city.within] }];
}

export function search(query: string, kinds: string[], near?: Point) {
  const typed = wordsOf(query);
  const found = [...houseFor(query, near), ...places.filter((place) => typed.length > 0 && matches(place, typed))];
  const wanted = found.filter(({ kind }) => kinds.includes(kind));
  return near ? wanted.sort((a, b) => metresBetween(a, near) - metresBetween(b, near)) : wanted;
}

export function nearest(point: Point, kinds: string[]) {
  const [closest] = places
    .filter(({ kind }) => kind === "place")
    .sort((a, b) => metresBetween(a, point) - metresBetween(b, point));
  if (!closest) return undefined;
  const distance = metresBetween(closest, point);
  const areas = distance < 60_000 ? [closest, ...closest.within] : closest.within;
  return distance < 600_000 ? areas.find(({ kind }) => kinds.includes(kind)) : undefined;
}
