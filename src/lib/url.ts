const PAIR_OR_HALF = /[\ud800-\udbff][\udc00-\udfff]|[\ud800-\udfff]/g;

/**
 * `encodeURIComponent` without its exceptions: a lone surrogate, such as half an emoji, becomes the replacement
 * character.
 */
export const encoded = (value: string | number | boolean) =>
  encodeURIComponent(String(value).replace(PAIR_OR_HALF, (found) => (found.length === 2 ? found : "\ufffd")));

export type Query = Record<string, string | number | boolean | null | undefined>;

/** Appends parameters in their order. Null, undefined and "" are left out; 0 and false are sent. */
export function withQuery(url: string, query: Query) {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value === null || value === undefined || value === "" ? [] : `${encoded(name)}=${encoded(value)}`,
  );
  return pairs.length ? `${url}${url.includes("?") ? "&" : "?"}${pairs.join("&")}` : url;
}
