import { foldAccents } from "@/lib/text";

const folded = (words: string) => foldAccents(words).replace(/[^\p{L}\p{N}\s]/gu, "");

/**
 * The items whose texts contain every word of the query. The first text is the name: items that match by name come
 * first.
 */
export function matching<T>(all: T[], query: string, textsOf: (one: T) => (string | number | undefined)[]) {
  const words = folded(query).split(/\s+/).filter(Boolean);
  if (words.length === 0) return [];
  const holds = (texts: unknown[]) => {
    const searched = folded(texts.join("\n"));
    return words.every((word) => searched.includes(word));
  };
  const found = all.filter((one) => holds(textsOf(one)));
  const isNamed = (one: T) => holds(textsOf(one).slice(0, 1));
  return [...found.filter(isNamed), ...found.filter((one) => !isNamed(one))];
}
