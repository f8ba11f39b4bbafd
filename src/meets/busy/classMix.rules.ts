import { list, number, record, text } from "@/lib/read";
import type { MaybeMeet } from "../meet.rules";

/** A meet's card shows the classes once this many cars are coming. */
export const CARD_MIX_MIN = 3;
/** The meet page lists up to this many cars. With more, it shows the classes and a link. */
export const INLINE_CARS = 3;

export type ClassCount = { id: string; short: string; label: string; n: number };
export type ClassMix = { total: number; counts: ClassCount[] };

export const isCommuterClass = (id: unknown) => id === "commuter";

export function classMixOf(meet: MaybeMeet): ClassMix | null {
  const counts = list(record(meet?.classMix).counts, ({ id, short, label, n }) =>
    typeof short === "string" && number(n) > 0
      ? { id: text(id), short, label: text(label) || short, n: number(n) }
      : null,
  );
  return counts.length > 0 ? { total: counts.reduce((sum, { n }) => sum + n, 0), counts } : null;
}

/** The first two classes. Everyday cars are included only when there are no others. */
export function cardClassMixLine(mix: ClassMix | null) {
  if (!mix || mix.total < CARD_MIX_MIN) return "";
  const notable = mix.counts.filter(({ id }) => !isCommuterClass(id));
  return (notable.length > 0 ? notable : mix.counts)
    .slice(0, 2)
    .map(({ n, short }) => `${n} ${short}`)
    .join(" · ");
}

export const cardMixText = (meet: MaybeMeet) => cardClassMixLine(classMixOf(meet)).toUpperCase();

export const carClassBadge = (zvIndex: unknown) => text(record(zvIndex).classLabel).toUpperCase();
