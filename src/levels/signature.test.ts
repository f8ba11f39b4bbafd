import { signatureBadgeExplainer, signatureBadgeOf, signatureBadgeUrl } from "./signature.rules";

const badge = { id: "the-key", image: "/badges/signature/key.gif", label: " The \t Key " };
const of = (changes: object, person = {}) => signatureBadgeOf({ signatureBadge: { ...badge, ...changes }, ...person });
const named = (length: number) => `/badges/signature/${"a".repeat(length)}.webp`;

test.each([
  [{ id: "The-key" }],
  [{ id: "the_key" }],
  [{ id: "-key" }],
  [{ id: "k".repeat(41) }],
  [{ image: "/badges/signature/key.svg" }],
  [{ image: "/badges/key.png" }],
  [{ image: "/badges/signature/.key.png" }],
  [{ image: "/badges/signature/a../key.png" }],
  [{ image: "/badges/signature/a..png" }],
  [{ image: "https://a.example/badges/signature/key.png" }],
  [{ image: "/badges/signature/key.png\n" }],
  [{ image: named(81) }],
  [{ label: "  " }],
  [{ label: "x".repeat(41) }],
])("a badge with %j is refused", (changes) => {
  expect(of(changes)).toBeNull();
});

test("a badge is cleaned, and keeps only valid optional fields", () => {
  expect(of({ stillImage: "key.png", description: "d".repeat(141) })).toEqual({ ...badge, label: "The Key" });
  expect(of({ image: named(80) })).not.toBeNull();
  expect(of({ description: "\u202eFor  the\u200b key" })?.description).toBe("For the key");
  expect(of({ description: "\u200b\u200b" })).not.toHaveProperty("description");
  expect([of({}, { accountGone: "former" }), of({}, { profileKind: "organizer" })]).toEqual([null, null]);
});

test("the labels of a signature badge", () => {
  const plain = { ...badge, label: "The Key" };
  expect(signatureBadgeExplainer(plain, " @marit ")).toBe("The Key — a one-of-a-kind badge. Only @marit has it.");
  expect(signatureBadgeExplainer(plain, " ")).toMatch(/Only one member has it\.$/);
  expect(signatureBadgeExplainer({ ...plain, description: "For the key." }, "marit")).toBe("For the key.");
  expect(signatureBadgeUrl(badge.image, "https://site.example//")).toBe(
    "https://site.example/badges/signature/key.gif",
  );
});
