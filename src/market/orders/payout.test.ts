import { payoutWindowClosesAt } from "./payout.rules";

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
