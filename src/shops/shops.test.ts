import { providerCity } from "./shops.rules";

test("a shop's place is its city, and a mobile shop says so", () => {
  expect(providerCity({ location: { city: "Hamilton", state: "Ontario", noFixedAddress: true } })).toBe(
    "Mobile · Hamilton, Ontario",
  );
  expect(providerCity({})).toBe("Location not set");
});
