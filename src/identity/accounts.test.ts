import { type AuthIndex, accountLabel, normalizeIndex, switcherOrder, upsertAccount } from "./accounts.rules";

const EMPTY = { v: 2, activeSub: null, accounts: [] };

test.each<[string, unknown, unknown]>([
  ["nothing", null, EMPTY],
  ["a number", 7, EMPTY],
  ["no accounts", { v: 2, activeSub: "a" }, EMPTY],
  [
    "an active account that isn't saved",
    { v: 2, activeSub: "b", accounts: [{ sub: "a" }] },
    { ...EMPTY, accounts: [{ sub: "a" }] },
  ],
  [
    "an older version: names of then are no longer right",
    { v: 1, kc: 1, activeSub: "a", accounts: [{ sub: "a", username: "x", displayName: "A", lastUsedAt: 5 }] },
    { v: 2, activeSub: "a", accounts: [{ sub: "a", displayName: "A", lastUsedAt: 5 }] },
  ],
  [
    "odd entries and doubles",
    {
      v: 2,
      accounts: [null, { sub: "a", email: "1" }, { sub: 7 }, { sub: "b" }, { sub: "a", email: "2", avatar: "" }],
    },
    { ...EMPTY, accounts: [{ sub: "b" }, { sub: "a", email: "2" }] },
  ],
  [
    "accounts that left, of which one came back",
    {
      v: 2,
      accounts: [{ sub: "a" }],
      departing: [{ sub: "a" }, { sub: "b", ended: 1 }],
      ended: [{ sub: "a" }, { sub: "c", reason: "?", provider: "x" }],
    },
    {
      ...EMPTY,
      accounts: [{ sub: "a" }],
      departing: [{ sub: "b" }],
      ended: [{ sub: "c", reason: "ended", endedAt: 0 }],
    },
  ],
])("a stored index with %s", (_, stored, index) => {
  expect(normalizeIndex(stored)).toEqual(index);
});

test("of seven ended accounts the newest five are kept, in their order", () => {
  const ended = [..."abcdefg"].map((sub) => ({ sub }));
  expect(
    normalizeIndex({ v: 2, accounts: [], ended })
      .ended?.map(({ sub }) => sub)
      .join(""),
  ).toBe("abcde");
});

test("a sixth account replaces the least recently used one, but never itself", () => {
  const accounts = [4, 3, undefined, 2, 1].map((lastUsedAt, n) => ({ sub: "abcde"[n] ?? "", lastUsedAt }));
  const full: AuthIndex = { v: 2, activeSub: "c", accounts };
  const { index, evicted } = upsertAccount(full, { sub: "f" }, ["f"]);
  expect(evicted).toEqual(["c"]);
  expect(index.activeSub).toBeNull();
  expect(switcherOrder({ ...index, activeSub: "e" }).map(({ sub }) => sub)).toEqual(["e", "a", "b", "d", "f"]);
});

test.each([
  [{ username: "marit", displayName: "M" }, "@marit"],
  [{ displayName: "M", email: "m@example.org" }, "M"],
  [{ email: "m@example.org" }, "m@example.org"],
  [{ email: "x7@PrivateRelay.appleid.com" }, "Your account"],
  [{}, "Your account"],
])("the title of the build %j is %s", (entry, label) => {
  expect(accountLabel(entry)).toBe(label);
});
