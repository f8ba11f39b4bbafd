import { affiliateCodesIn, productPriceLabel, withoutAffiliateMentions } from "./affiliate.rules";

test("product codes are found in a post's text", () => {
  const text = "These wheels @/affiliate/ab12cd fit. @/affiliate/AB12CD @/affiliate/toolong1";
  expect(affiliateCodesIn(text)).toEqual(["AB12CD"]);
  expect(withoutAffiliateMentions(text)).toBe("These wheels fit. @/affiliate/toolong1");
  expect([0, 12.5, 1234.999, 1_000_000, -1].map(productPriceLabel)).toEqual([
    "$0",
    "$12.50",
    "$1,235",
    "$1,000,000",
    null,
  ]);
});
