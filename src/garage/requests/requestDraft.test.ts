import { EMPTY_REQUEST_DRAFT, mergePrefill, prefillFromSearch, validateDraft } from "./requestDraft.rules";

const draft = { ...EMPTY_REQUEST_DRAFT, make: " Lancia ", model: "Delta", note: " " };
const now = new Date(2026, 5, 1);

test.each([
  [{ year: "199" }, { year: "Enter a four-digit year, or leave it blank." }],
  [{ year: "2029" }, { year: "Enter a year from 1886 to 2028." }],
  [
    { make: " ", model: "m".repeat(61) },
    { make: "Enter the make.", model: "Keep the model to 60 characters." },
  ],
])("a draft with %j is refused", (changes, errors) => {
  expect(validateDraft({ ...draft, ...changes }, "garage", now)).toEqual({ ok: false, errors });
});

test("blank fields and an unknown source aren't sent", () => {
  expect(validateDraft({ ...draft, year: "2028" }, "elsewhere", now)).toEqual({
    ok: true,
    body: { vehicleType: "car", make: "Lancia", model: "Delta", year: 2028 },
  });
});

test.each([
  ["make", " alpha  works coupe", { make: "Alpha Works", model: "coupe" }],
  ["make", "Alphabet", { make: "Alphabet" }],
  ["model", "x", { make: "X" }],
  ["model", "x 500", { make: "X", model: "500" }],
] as const)("the %s search %j fills the draft, but never replaces typed text", (picker, search, prefill) => {
  const found = prefillFromSearch({
    picker,
    search,
    makeName: "X",
    year: null,
    catalogMakes: ["Alpha", "Alpha Works"],
  });
  expect(found).toEqual(prefill);
  expect(mergePrefill(draft, found)).toEqual(draft);
});
