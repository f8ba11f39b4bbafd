import { type AuthIndex, accountLabel, normalizeIndex, switcherOrder, upsertAccount } from "./accounts.rules";
import { CognitoError, endedReasonOf } from "./failures.rules";
import { deriveDisplayName, deriveHandle, slugifyHandle } from "./handles.rules";
import { claimsOf, decodeJwt, providerOf } from "./tokens.rules";

const EMPTY = { v: 2, activeSub: null, accounts: [] };
const jwt = (payload: string | Buffer) => `h.${Buffer.from(payload).toString("base64url")}.s`;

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
  ["nothing", "", {}],
  ["no payload", "abc", {}],
  ["a payload that is no JSON", "a.b.c", {}],
  ["a list", jwt("[1]"), {}],
  ["letters beyond ASCII", jwt('{"name":"Jürgen Łuk 🏁"}'), { name: "Jürgen Łuk 🏁" }],
  ["bytes that are no UTF-8", jwt(Buffer.from('{"name":"J\xfcrgen"}', "latin1")), { name: "Jürgen" }],
])("the claims are decoded from a token with %s", (_, token, claims) => {
  expect(decodeJwt(token)).toEqual(claims);
});

test("the account and provider are read from a token", () => {
  expect(claimsOf(jwt('{"sub":"","email":"a@b"}'))).toBeNull();
  expect(providerOf(jwt('{"identities":[{"providerName":"SignInWithApple"}]}'))).toBe("apple");
  expect(providerOf(jwt('{"identities":[{"providerName":"Google"}]}'))).toBe("google");
  expect(providerOf(jwt('{"identities":"Google"}'))).toBeUndefined();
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

test.each([
  [new CognitoError("", "UserNotFoundException", 400), "gone"],
  [new CognitoError("", "NotAuthorizedException", 400, "ACCOUNT_SUSPENDED"), "disabled"],
  [new CognitoError("", "NotAuthorizedException", 400, null, "Refresh Token has EXPIRED"), "expired"],
  [new CognitoError("", "NotAuthorizedException", 400, null, "Refresh Token has been revoked"), "revoked"],
  [new TypeError("Network request failed"), "ended"],
])("the reason why a session ended with %s", (failure, reason) => {
  expect(endedReasonOf(failure)).toBe(reason);
});

test.each([
  [{ "custom:username": "_Zoë.R_", given_name: "X" }, "zoe.r"],
  [{ given_name: "Éloïse", name: "E" }, "eloise123"],
  [{ given_name: "É", name: "Jo Q" }, "joq123"],
  [{ given_name: "X", name: "Y", email: "abcdef@privaterelay.appleid.com" }, "member123"],
  [{ email: "jo.b@example.org" }, "jo.b123"],
])("the first username made from %j", (claims, handle) => {
  expect(deriveHandle(claims, () => "123")).toBe(handle);
});

test("generated usernames and names stay within their maximum lengths", () => {
  expect(slugifyHandle("a".repeat(30))).toHaveLength(24);
  expect(deriveDisplayName({ name: " ", given_name: "Jo ", family_name: "Q" }, "x")).toBe("Jo Q");
  expect(deriveDisplayName({ name: "n".repeat(80) }, "x")).toHaveLength(60);
  expect(deriveDisplayName({}, "x")).toBe("x");
});
