import { readMarketItem } from "./listings.rules";
import { readEscrowStatus, readOrder } from "./orders/orders.rules";
import { phaseSteps } from "./orders/payout.rules";

const day = (n: number) => new Date(Date.UTC(2024, 2, 1 + n));

test.each([
  [{}, { status: "cancelled" }, "This order was cancelled."],
  [{}, { status: "refunded" }, "This order was refunded."],
  [{ currentPhase: "completed" }, {}, "Complete —"],
  [{ timeline: { fundsReleasedAt: "2999-01-01" } }, {}, "later if you confirm receipt"],
  [{ buyerConfirmed: true }, {}, "You confirmed receipt."],
])("the last step with escrow %j and order %j", (escrow, order, words) => {
  expect(phaseSteps(readEscrowStatus(escrow), readOrder({ createdAt: day(0), ...order })).at(-1)?.detail).toContain(
    words,
  );
});

test("a 404 means that the listing is gone, and a record without a text id is a failure", () => {
  expect(readMarketItem(404, { data: { id: "a" } }).kind).toBe("unavailable");
  expect(readMarketItem(200, { item: { id: "a" } }).kind).toBe("found");
  expect(() => readMarketItem(200, { data: { id: 5 } })).toThrow("shape");
});
