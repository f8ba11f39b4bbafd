import { clubPageFromSegment, clubPagePath, clubPagesFor } from "./pages.rules";

test("market pages exist for members only, and only when the club's setting is exactly true", () => {
  const keys = (isMember: boolean) =>
    clubPagesFor(isMember, { marketTabs: { parts: true, cars: "true" } }).map(({ key }) => key);
  expect(keys(false)).toEqual(["feed", "events", "members", "about"]);
  expect(keys(true)).toEqual(["feed", "events", "members", "cars", "parts", "about", "chats"]);
  expect(clubPagePath("a/b", "carsales")).toBe("/club/a%2Fb/cars-for-sale");
  expect(["Cars-For-Sale", "[id]"].map(clubPageFromSegment)).toEqual(["carsales", "feed"]);
});
