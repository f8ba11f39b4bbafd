import { serve, stallNextChange } from "@tests/services";
import { signIn } from "@/identity/auth";
import { myCarRequests, requestMissingCar } from "@/services/garage/catalogRequests";
import { readMineResponse, readSubmitResponse, UNAVAILABLE_LIST_WORDS } from "./requests.rules";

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
