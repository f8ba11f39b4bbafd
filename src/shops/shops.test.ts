import { providerCity } from "./shops.rules";

test("where a shop is", () => {
  expect(providerCity({ location: { city: "Hamilton", state: "Ontario", noFixedAddress: true } })).toBe(
    "Mobile · Hamilton, Ontario",
  );
  expect(providerCity({})).toBe("Location not set");
});
