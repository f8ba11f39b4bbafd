import { claimToken, offerDate } from "./claim.rules";

test("a claim link's token is validated, and a date without a time is a calendar day", () => {
  expect(claimToken([" t1%2Ea.12345678 ", "other"])).toBe("t1.a.12345678");
  expect(claimToken("t1.a.short")).toBeNull();
  expect(offerDate("2025-06-14")).toBe("Saturday, June 14, 2025");
});
