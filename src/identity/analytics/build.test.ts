import { analyticsEnabled, coarseOs, firstPartyEnabled } from "./build.rules";

test("development builds send analytics only with the debug flag, and the outside service needs a token", () => {
  const build = { dev: false, debugFlag: "", platform: "android" };
  expect(firstPartyEnabled(build)).toBe(true);
  expect(firstPartyEnabled({ ...build, dev: true })).toBe(false);
  expect(firstPartyEnabled({ ...build, dev: true, debugFlag: "true" })).toBe(true);
  expect(analyticsEnabled({ ...build, token: " " })).toBe(false);
  expect(analyticsEnabled({ ...build, token: "t" })).toBe(true);
  expect([coarseOs("android", 34), coarseOs("ios", "17.4.1"), coarseOs("ios", null), coarseOs("web", 1)]).toEqual([
    "Android 34",
    "iOS 17.4",
    "iOS",
    null,
  ]);
});
