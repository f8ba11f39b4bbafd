import { EMPTY_FLAGS } from "@/services/feed/flags.rules";
import { decodeSnapshot, encodeSnapshot, FEED_CACHE_MAX_AGE_MS, viewerKey } from "./snapshot.rules";

const NOW = 1_800_000_000_000;
const many = (count: number) => Array.from({ length: count }, (_, n) => ({ id: String(n) }));

test.each([
  [undefined, "anon"],
  ["::", "anon"],
  ["ab:cd", "abcd"],
  ["x".repeat(70), "x".repeat(64)],
])("the account id %s gives a file key", (sub, key) => {
  expect(viewerKey(sub)).toBe(key);
});

test("a cached feed contains the top of the list", () => {
  const saved = new Set(["build:1"]);
  const text = encodeSnapshot("me", many(25), many(30), { ...EMPTY_FLAGS, saved }, NOW);
  const read = decodeSnapshot(text, "me", NOW + 5);
  expect(read).toMatchObject({ savedAt: NOW, flags: { blocked: [], saved: ["build:1"], hidden: [] } });
  expect([read?.items.length, read?.listings.length]).toEqual([8, 12]);
});

const whole = JSON.parse(encodeSnapshot("me", many(1), [], EMPTY_FLAGS, NOW));

test.each([
  ["as it was", {}, 0, true],
  ["a week old", {}, FEED_CACHE_MAX_AGE_MS, true],
  ["too old", {}, FEED_CACHE_MAX_AGE_MS + 1, false],
  ["from the future", {}, -1, false],
  ["another's", { viewer: "you" }, 0, false],
  ["of another version", { v: 2 }, 0, false],
  ["without whole items", { items: [{}, null, { id: 7 }] }, 0, false],
  ["odd flags", { flags: { ...whole.flags, saved: [1] } }, 0, false],
  ["odd listings", { listings: "none" }, 0, true],
])("a cached feed that is %s is accepted or refused", (_, change, age, stands) => {
  expect(decodeSnapshot(JSON.stringify({ ...whole, ...change }), "me", NOW + age) !== null).toBe(stands);
});

test.each(["", "{", "null", "[]"])("the file content %j isn't a valid cache", (text) => {
  expect(decodeSnapshot(text, "me", NOW)).toBeNull();
});
