import { cartSummary, groupBySeller } from "./cart.rules";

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
