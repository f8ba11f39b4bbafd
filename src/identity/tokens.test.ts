import { claimsOf, decodeJwt, providerOf } from "./tokens.rules";

const jwt = (payload: string | Buffer) => `h.${Buffer.from(payload).toString("base64url")}.s`;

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
