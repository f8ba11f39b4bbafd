import { fmtDistance, fmtDuration } from "./banner.rules";

test("distances and times are rounded for the banner", () => {
  expect([994, 995, 9999, 10_000, -3, Number.NaN].map(fmtDistance).join()).toBe("990 m,1000 m,10.0 km,10 km,0 m,—");
  expect([29, 3570, 3900].map(fmtDuration).join()).toBe("0 min,1 h 0 min,1 h 5 min");
});
