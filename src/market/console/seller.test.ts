import { readSale, type SellerSale, saleState } from "./seller.rules";

test.each([
  [undefined, "waiting"],
  ["Shipped", "shipped"],
  ["cancelled", "ended"],
  ["refunded", "ended"],
])("a sale with the status %p is %s", (status, kind) => {
  expect(saleState(readSale({ id: "s", status }) as SellerSale).kind).toBe(kind);
});
