import { doorFeeShort, doorPayload, entryModeOf, parseDoorFeeInput } from "./doorFee.rules";

const tenDollars = { amount: 10, currency: "CAD" };

test.each([
  [{}, "free", null],
  [{ price: true }, "free", null],
  [{ doorPrice: { amount: "12.499", currency: "usd" } }, "door", "$12.50 at the door"],
  [{ doorPrice: { amount: 0 }, price: " 1234.05 " }, "door", "$1,234.05 at the door"],
  [{ doorPrice: { amount: 7.5, currency: "GBP" } }, "door", "£7.50 at the door"],
  [{ doorPrice: tenDollars, ticketingEnabled: true }, "ticketed", "$10 CAD at the door"],
  [{ doorPrice: tenDollars, externalTicketUrl: "https://example.org" }, "ticketed", null],
])("entry to %j is %s, with the fee %p", (meet, mode, fee) => {
  expect([entryModeOf(meet), doorFeeShort(meet)]).toEqual([mode, fee]);
});

test.each([
  ["", 0],
  ["$1,000", 1000],
  ["7,50", 7.5],
  ["10.", 10],
  [".5", 0.5],
  ["1000.01", /at most \$1,000\./],
  ["12.345", /dollar amount/],
  ["1.000", /dollar amount/],
  ["-5", /dollar amount/],
  ["$$5", /dollar amount/],
])("the typed fee %p gives %p", (typed, result) => {
  expect(parseDoorFeeInput(typed)).toEqual(
    typeof result === "number" ? { value: result } : { error: expect.stringMatching(result) },
  );
});

test("the fee is saved only in door mode, where it is required", () => {
  expect(doorPayload("free", "25", "USD")).toEqual({ doorPrice: null, price: 0 });
  expect(doorPayload("door", "", "USD")).toEqual({ error: expect.stringContaining("or pick Free") });
  expect(doorPayload("door", "12.5", "JPY")).toEqual({ doorPrice: { amount: 12.5, currency: "CAD" }, price: 12.5 });
});
