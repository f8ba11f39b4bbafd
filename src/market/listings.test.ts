import { listingPrice } from "./listings.rules";

test.each([
  [undefined, "Ask"],
  ["", "Ask"],
  [0, "$0"],
  ["1200.50 or trade", "$1,201"],
  ["make me smile", "make me smile"],
])("a listing's price of %j is formatted", (price, label) => {
  expect(listingPrice({ price })).toBe(label);
});
