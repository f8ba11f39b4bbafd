import { jobPriceCents } from "./myJobs.rules";

test("a final bill of 0 hides the estimate", () => {
  expect(jobPriceCents({ finalReport: { totalCents: 0 }, estimate: { totalCents: 50_000 } })).toBe(0);
});
