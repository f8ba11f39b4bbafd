import { listingPrice } from "@/market/listings.rules";
import { hostMeetFlyer, hostMeetWhen } from "@/meets/cards/hostMeet.rules";
import { formatKm } from "@/meets/distance.rules";
import { formatApproxKm } from "@/meets/place.rules";
import { providerCity } from "@/shops/shops.rules";
import {
  CAR_COMMENT_MAX,
  carCommentDraft,
  garageCarRoute,
  garageCarTitle,
  garageHeadline,
} from "./garage/garageCars.rules";
import { goingHeadline, goingTitleOf, meetCardFromSummary, nearbyLabel } from "./meets/meetItems.rules";
import { shopCardTitle } from "./offers.rules";

test.each([
  [{ cars: [{ id: "1", title: "Audi A4" }] }, "added an Audi A4 to their garage"],
  [{ cars: [{ id: "1", year: 2004, make: "Honda", model: "S2000" }] }, "added a 2004 Honda S2000 to their garage"],
  [{ cars: [{ id: "1", year: 0 }] }, "added a car to their garage"],
  [{ cars: [{ id: "1" }, { id: "2" }, {}], carCount: 1 }, "added 2 cars to their garage"],
  [{ cars: [{ id: "1" }], carCount: 3.5 }, "added 3 cars to their garage"],
])("%j", (item, headline) => {
  expect(garageHeadline(item)).toBe(headline);
});

test("a car's page and comments", () => {
  const car = { id: "c", ownerId: "o" };
  expect(garageCarTitle({ year: 1990.5, model: " MX-5 " })).toBe("MX-5");
  expect(garageCarRoute(car, "o").params).toEqual({ id: "c" });
  expect(garageCarRoute(car, "", { comments: true }).params).toEqual({ id: "c", owner: "o", comments: "1" });
  expect(carCommentDraft(` ${"x".repeat(CAR_COMMENT_MAX)} `)).toHaveProperty("content");
  expect(carCommentDraft("x".repeat(CAR_COMMENT_MAX + 1))).toEqual({ error: "Keep it under 1000 characters" });
  expect(carCommentDraft(" ")).toEqual({ error: "Write something first" });
});

test.each([
  [["A"], 1, "A is going"],
  [["A"], 2, "A and 1 other are going"],
  [["A", "B"], 0, "A and B are going"],
  [["A", "B"], 3, "A, B and 1 other are going"],
  [["A", "B", "C"], 3, "A, B and C are going"],
  [["A", "B", "C"], 5, "A, B and 3 others are going"],
  [["", " "], 4, ""],
])("%j of %d", (names, count, headline) => {
  expect(goingHeadline(names, count)).toBe(headline);
});

test("what a meet in the feed says", () => {
  expect(goingTitleOf({ goers: [{ username: "ana" }, {}], title: " " })).toBe("@ana is going");
  expect(nearbyLabel({ areaLabel: "toronto", distanceKm: 3.26 })).toBe("Toronto · 3.3 km");
  expect(nearbyLabel({ distanceKm: 12.6 })).toBe("Near you · 13 km");
  expect(meetCardFromSummary({ id: "m", title: " ", price: -1, attendeeCount: 4 }, { goingCount: 9 })).toEqual({
    ...{ id: "m", title: "", images: [], isPaidEvent: false, ticketingEnabled: false, attendeeCount: 9 },
  });
  expect(hostMeetFlyer({ meet: { image: " " }, images: ["x", { url: "HTTPS://a/b.jpg" }] })).toBe("HTTPS://a/b.jpg");
  const weekly = { recurrenceType: "weekly", weeklyDays: ["Thursday", "tuesday", "x"] };
  expect(hostMeetWhen(weekly)).toBe("Every Tue, Thu");
});

test.each([
  [0, "100 m", "~1 km"],
  [0.96, "1000 m", "~1 km"],
  [9.96, "10.0 km", "~10 km"],
  [12345.6, "12,346 km", null],
  [-1, null, null],
])("%d km", (km, exact, about) => {
  expect([formatKm(km), formatApproxKm(km)]).toEqual([exact, about]);
});

test.each([
  [undefined, "Ask"],
  ["", "Ask"],
  [0, "$0"],
  ["1200.50 or trade", "$1,201"],
  ["make me smile", "make me smile"],
])("a price of %j", (price, label) => {
  expect(listingPrice({ price })).toBe(label);
});

test("what a shop's card says", () => {
  expect(shopCardTitle({ rating: 4.8, reviewCount: 1 })).toBe("★ 4.8 · 1 review");
  expect(shopCardTitle({ rating: 5, reviewCount: 3 })).toBe("★ 5.0 · 3 reviews");
  expect(shopCardTitle({ reviewCount: 0 })).toBe("Verified booth");
  expect(providerCity({ location: { city: "Hamilton", state: "Ontario", noFixedAddress: true } })).toBe(
    "Mobile · Hamilton, Ontario",
  );
  expect(providerCity({})).toBe("Location not set");
});
