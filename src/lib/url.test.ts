import { encoded, withQuery } from "./url";

test.each([
  ["a/b?c", "a%2Fb%3Fc"],
  ["🚗", "%F0%9F%9A%97"],
  ["a\ud83d", "a%EF%BF%BD"],
  ["\ude97🚗", "%EF%BF%BD%F0%9F%9A%97"],
])("%j is encoded as %s", (value, expected) => expect(encoded(value)).toBe(expected));

test.each([
  ["/a", { none: null, missing: undefined, empty: "" }, "/a"],
  ["/a", { page: 0, all: false, q: "x&y=z w" }, "/a?page=0&all=false&q=x%26y%3Dz%20w"],
  ["/a?b=1", { c: 2 }, "/a?b=1&c=2"],
])("%s with %j is %s", (url, query, expected) => expect(withQuery(url, query)).toBe(expected));
