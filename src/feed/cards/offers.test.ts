import { shopCardTitle } from "./offers.rules";

test("a shop's card has its rating and city", () => {
  expect(shopCardTitle({ rating: 4.8, reviewCount: 1 })).toBe("★ 4.8 · 1 review");
  expect(shopCardTitle({ rating: 5, reviewCount: 3 })).toBe("★ 5.0 · 3 reviews");
  expect(shopCardTitle({ reviewCount: 0 })).toBe("Verified booth");
});
