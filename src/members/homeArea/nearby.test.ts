import { clubActionLabel, clubLine, crewLine, distanceLine, pickNearbyClubs } from "./nearby.rules";

test.each([
  [5, "Within 5 km"],
  [5.2, "~5 km away"],
  [1240.4, "~1,240 km away"],
  [-1, null],
  [Number.NaN, null],
  ["5", null],
])("a distance of %p km is formatted", (km, line) => expect(distanceLine(km)).toBe(line));

test.each([
  [1, 9, "Halifax · 1 upcoming meet"],
  [0, 9, "Halifax · 9 meets"],
  [0, 0, "Halifax"],
])("a crew with %p meets to come and %p in all", (upcomingCount, meetCount, line) => {
  expect(crewLine({ city: "Halifax", upcomingCount, meetCount })).toBe(line);
});

test("a club's subtitle and button label", () => {
  expect(clubLine({ homeBase: { region: "Ontario" }, distanceKm: 30, memberCount: 1 })).toBe(
    "Ontario · ~30 km away · 1 member",
  );
  expect(clubLine({ memberCount: 0 })).toBe("");
  const asked = [{}, { vehicleRestriction: false }, { vehicleRestriction: {} }, { monthlyFee: "8" }, { oneTimeFee: 0 }];
  expect(asked.map(clubActionLabel)).toEqual(["JOIN", "JOIN", "APPLY", "APPLY", "JOIN"]);
});

test("the nearest clubs come first, larger ones before smaller at the same distance; without any, the largest open ones", () => {
  const local = [
    { id: "far", distanceKm: 80 },
    { id: "unknown", memberCount: 900 },
    { id: "small", distanceKm: 3, memberCount: 2 },
    { id: "large", distanceKm: 3, memberCount: 20 },
    { id: "out", distanceKm: 1, inRange: false },
    { distanceKm: 0 },
  ];
  const global = [1, 2, 3, 4].map((memberCount) => ({ id: `g${memberCount}`, memberCount }));
  const ids = (clubs: object[]) => clubs.map((club) => ("id" in club ? club.id : null));
  const near = pickNearbyClubs(local, global);
  expect([near.fallback, ...ids(near.clubs)]).toEqual(["none", "large", "small", "far", "unknown"]);
  const none = pickNearbyClubs(local.slice(4), global);
  expect([none.fallback, ...ids(none.clubs)]).toEqual(["global", "g4", "g3", "g2"]);
  expect(pickNearbyClubs([], [])).toEqual({ clubs: [], fallback: "none" });
});
