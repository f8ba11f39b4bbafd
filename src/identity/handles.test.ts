import { deriveDisplayName, deriveHandle, slugifyHandle } from "./handles.rules";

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
