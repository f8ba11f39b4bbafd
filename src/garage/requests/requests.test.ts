import { serve, stallNextChange } from "@tests/services";
import { signIn } from "@/identity/auth";
import { myCarRequests, requestMissingCar } from "@/services/garage/catalogRequests";
import { EMPTY_REQUEST_DRAFT, mergePrefill, prefillFromSearch, validateDraft } from "./requestDraft.rules";
import { readMineResponse, readSubmitResponse, UNAVAILABLE_LIST_WORDS } from "./requests.rules";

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

test.each([
  [
    409,
    { code: "ALREADY_IN_CATALOG", makeId: "a", modelId: "b" },
    { kind: "in-catalog", match: { makeId: "a", makeName: "" } },
  ],
  [409, { code: "ALREADY_IN_CATALOG" }, { kind: "in-catalog", match: null }],
  [503, null, { error: { reason: "server" } }],
  [503, { code: "CATALOG_REQUESTS_UNAVAILABLE" }, { error: { reason: "unavailable" } }],
  [403, { message: " No. " }, { error: { reason: "refused", message: "No." } }],
  [200, { request: { make: "a" } }, { error: { message: expect.stringContaining("couldn't confirm") } }],
])("the response %i %j to a request is read", (status, body, result) =>
  expect(readSubmitResponse(status, body)).toMatchObject(result),
);

test("the list of requests is sorted newest first, without invalid entries", () => {
  const row = (key: string, createdAt: string, status = "open") => ({ key, make: "a", model: "b", status, createdAt });
  const requests = [
    row("odd", "?"),
    row("old", "2020-01-01"),
    row("bad", "2022-01-01", "pending"),
    row("new", "2021-01-01"),
  ];
  expect(readMineResponse(200, { requests })).toMatchObject({
    requests: [{ key: "new" }, { key: "old" }, { key: "odd" }],
  });
  expect(readMineResponse(404, null)).toMatchObject({ error: { message: UNAVAILABLE_LIST_WORDS } });
});

describe("with the service", () => {
  const ask = (model: string) => requestMissingCar({ vehicleType: "car", make: "Lancia", model });
  beforeEach(async () => {
    serve();
    await signIn("wren@example.org", "demo");
  });
  afterEach(() => jest.useRealTimers());

  test("a repeated request counts once, and the eleventh in a day is refused", async () => {
    for (let n = 0; n < 10; n++) await ask(`Delta ${n}`);
    expect(await ask("delta 0")).toMatchObject({ kind: "sent", alreadyRequested: true });
    expect(await ask("Stratos")).toMatchObject({ error: { reason: "rate-limited" } });
    expect(await myCarRequests()).toMatchObject({ requests: { length: 10 } });
  });

  test("a request without a response ends as a network failure", async () => {
    stallNextChange(/catalog-requests/);
    jest.useFakeTimers();
    const result = ask("Delta");
    await jest.advanceTimersByTimeAsync(15_000);
    expect(await result).toMatchObject({ error: { reason: "network" } });
  });
});
