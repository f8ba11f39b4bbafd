import { qtyDown, qtyUp, ticketQtyBounds } from "./quantity.rules";

test("quantities keep to a tier's limits", () => {
  expect(ticketQtyBounds({ maxPerCustomer: 4 }, null)).toEqual({ min: 1, max: 4 });
  expect(ticketQtyBounds({ minPerOrder: 4 }, 3)).toEqual({ min: 4, max: 0 });
  expect([qtyUp(0, { min: 2, max: 5 }), qtyUp(5, { min: 2, max: 5 }), qtyDown(2, { min: 2, max: 5 })]).toEqual([
    2, 5, 0,
  ]);
});
