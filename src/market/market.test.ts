import { cartSummary, groupBySeller } from "./cart/cart.rules";
import { readSale, type SellerSale, saleState } from "./console/seller.rules";
import { readMarketItem } from "./listings.rules";
import { counterProblem, leadingAmount, offerProblem } from "./money.rules";
import { readEscrowStatus, readOrder } from "./orders/orders.rules";
import { payoutWindowClosesAt, phaseSteps } from "./orders/payout.rules";

test.each([
  ["12,50", 12.5],
  ["1,200", 1200],
  ["1,250.50", 1250.5],
  ["12.5.3", 12.5],
  [".", 0],
  ["cheap", 0],
])("the typed price %p is %p", (typed, amount) => expect(leadingAmount(typed)).toBe(amount));

test.each([
  [599.99, 1000, "Try $600 or more."],
  [14, 24, "Try $15 or more."],
  [0, null, "Enter an amount first."],
])("an offer of %p for an asking price of %p is refused", (amount, ask, words) =>
  expect(offerProblem(amount, ask)).toContain(words),
);

test("an offer must be at least 60 percent of the asking price, if there is one", () => {
  expect([offerProblem(600, 1000), offerProblem(15, 24), offerProblem(1, null)]).toEqual([null, null, null]);
});

test.each([
  [300, 340, "A counter has to be above their $300."],
  [341, 340, "You can’t counter above your own asking price."],
  [301, 340, null],
  [9000, 0, null],
])("a counter-offer of %p to $300 with an asking price of %p", (amount, ask, problem) =>
  expect(counterProblem(amount, 300, ask)).toBe(problem),
);

test("a seller charges the highest shipping once, and a line without its listing costs nothing", () => {
  const line = (sellerId: string, shipping: object) => ({
    itemId: "x",
    quantity: 2,
    item: { sellerId, price: "10.5", shipping },
  });
  const groups = groupBySeller([
    line("a", { available: true, cost: 15 }),
    line("b", { available: true, localPickupOnly: true, cost: 9 }),
    line("a", { available: true, cost: 25 }),
    { itemId: "gone", quantity: 1, item: {} },
  ]);
  expect(groups.map(({ subtotal, shipping, shippingFree }) => [subtotal, shipping, shippingFree])).toEqual([
    [42, 25, false],
    [21, 0, true],
    [0, 0, true],
  ]);
  expect(cartSummary(groups, null).total).toBe(88);
  expect(cartSummary(groups, { subtotal: null, shipping: 0, tax: 2, total: null }).total).toBe(65);
});

const day = (n: number) => new Date(Date.UTC(2024, 2, 1 + n));

test.each([
  [undefined, day(14)],
  [day(3).toISOString(), day(14)],
  [day(10).getTime(), day(17)],
  [day(14).toISOString(), day(14)],
  ["soon", null],
])("with the receipt confirmed at %p, the dispute window closes at %p", (buyerConfirmedAt, close) => {
  expect(payoutWindowClosesAt({ createdAt: day(0), buyerConfirmedReceipt: true, buyerConfirmedAt })).toEqual(close);
});

test.each([
  [{}, { status: "cancelled" }, "This order was cancelled."],
  [{ currentPhase: "completed" }, {}, "Complete —"],
  [{ timeline: { fundsReleasedAt: "2999-01-01" } }, {}, "later if you confirm receipt"],
  [{ buyerConfirmed: true }, {}, "You confirmed receipt."],
])("the last step with escrow %j and order %j", (escrow, order, words) => {
  expect(phaseSteps(readEscrowStatus(escrow), readOrder({ createdAt: day(0), ...order })).at(-1)?.detail).toContain(
    words,
  );
});

test.each([
  [undefined, "waiting"],
  ["Shipped", "shipped"],
  ["cancelled", "ended"],
  ["refunded", "ended"],
])("a sale with the status %p is %s", (status, kind) => {
  expect(saleState(readSale({ id: "s", status }) as SellerSale).kind).toBe(kind);
});

test("a 404 means that the listing is gone, and a record without a text id is a failure", () => {
  expect(readMarketItem(404, { data: { id: "a" } }).kind).toBe("unavailable");
  expect(readMarketItem(200, { item: { id: "a" } }).kind).toBe("found");
  expect(() => readMarketItem(200, { data: { id: 5 } })).toThrow("shape");
});
