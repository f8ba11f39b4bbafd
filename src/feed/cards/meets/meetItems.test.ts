import { goingHeadline, goingTitleOf, meetCardFromSummary, nearbyLabel } from "./meetItems.rules";

test.each([
  [["A"], 1, "A is going"],
  [["A"], 2, "A and 1 other are going"],
  [["A", "B"], 0, "A and B are going"],
  [["A", "B"], 3, "A, B and 1 other are going"],
  [["A", "B", "C"], 3, "A, B and C are going"],
  [["A", "B", "C"], 5, "A, B and 3 others are going"],
  [["", " "], 4, ""],
])("%j and %d others give a headline", (names, count, headline) => {
  expect(goingHeadline(names, count)).toBe(headline);
});

test("a meet's card has its title, distance, flyer and schedule", () => {
  expect(goingTitleOf({ goers: [{ username: "ana" }, {}], title: " " })).toBe("@ana is going");
  expect(nearbyLabel({ areaLabel: "toronto", distanceKm: 3.26 })).toBe("Toronto · 3.3 km");
  expect(nearbyLabel({ distanceKm: 12.6 })).toBe("Near you · 13 km");
  expect(meetCardFromSummary({ id: "m", title: " ", price: -1, attendeeCount: 4 }, { goingCount: 9 })).toEqual({
    ...{ id: "m", title: "", images: [], isPaidEvent: false, ticketingEnabled: false, attendeeCount: 9 },
  });
});
