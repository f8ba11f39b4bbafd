import { homeFromMapboxFeature, homeLocationUpdate, homeOfMe } from "./homeLocation.rules";

const ontario = { id: "region.1", text: "Ontario", short_code: "CA-ON" };
const canada = { id: "country.1", text: "Canada", short_code: "ca" };
const center = [-79.38, 43.65];
const toronto = { place_type: ["place"], text: "Toronto", center, context: [ontario, canada] };
const point = { lat: 43.65, lng: -79.38 };
const inToronto = { city: "Toronto", region: "Ontario", country: "Canada", ...point };

test.each([
  ["a city", toronto, { label: "Toronto, ON", precision: "place", ...inToronto }],
  [
    "a city abroad",
    { ...toronto, text: "Paris", context: [{ id: "country.2", text: "France", short_code: "fr" }] },
    { label: "Paris, France", precision: "place", city: "Paris", country: "France", ...point },
  ],
  [
    "a region without a code",
    { ...toronto, text: "Reno", context: [{ id: "country.3", text: "United States", short_code: "us" }] },
    { label: "Reno, United States", precision: "place", city: "Reno", country: "United States", ...point },
  ],
  [
    "a province",
    { ...ontario, place_type: ["region"], center, context: [canada] },
    { label: "Ontario, Canada", precision: "region", region: "Ontario", country: "Canada" },
  ],
  [
    "a country",
    { ...canada, place_type: ["country"], center },
    { label: "Canada", precision: "country", country: "Canada" },
  ],
  [
    "an address in a city",
    {
      place_type: ["address"],
      text: "King St",
      center,
      context: [{ id: "place.1", text: "Toronto" }, ontario, canada],
    },
    { label: "Toronto, ON", precision: "place", ...inToronto },
  ],
  [
    "an address nowhere near one",
    { place_type: ["address"], place_name: "Km 9, Alaska Highway", center },
    { label: "Km 9, Alaska Highway", precision: "address", ...point },
  ],
  ["the point 0, 0", { ...toronto, center: [0, 0] }, null],
  ["a point off the map", { ...toronto, center: [-79, 95] }, null],
  ["no point", { ...toronto, center: "43,79" }, null],
  ["nonsense", "Toronto", null],
])("the home area made from %s", (_, feature, home) => {
  expect(homeFromMapboxFeature(feature)).toEqual(home);
});

test("a saved home area is read back, and older profile fields give the same label", () => {
  const home = homeFromMapboxFeature(toronto);
  if (!home) throw new Error("no home");
  const saved = homeLocationUpdate(home, "device");
  expect(saved).toMatchObject({ location: "Toronto, ON", city: "Toronto, ON", coordinates: point });
  expect(saved.homeLocation.source).toBe("device");
  expect(homeOfMe(saved)).toEqual({ label: "Toronto, ON", point });
});

test("a province is saved without a position or a city", () => {
  const stray = { label: "Ontario, Canada", precision: "region", region: "Ontario", ...point } as const;
  expect(homeLocationUpdate(stray, "search")).toEqual({
    homeLocation: { label: "Ontario, Canada", precision: "region", region: "Ontario", source: "search" },
    location: "Ontario, Canada",
  });
});

test.each([
  [{ city: "Hamilton, ON" }, { label: "Hamilton, ON", point: null }],
  [{ location: "Somewhere" }, { label: null, point: null }],
  [
    { location: "Somewhere", coordinates: { lat: "43.65", lng: -79.38 } },
    { label: "Somewhere", point },
  ],
  [{ homeLocation: { label: "Canada", precision: "country", ...point } }, { label: "Canada", point: null }],
  [
    { homeLocation: { label: "Toronto", ...point, updatedAt: 1_767_225_600_000 } },
    { label: "Toronto", point: { ...point, updatedAt: "2026-01-01T00:00:00.000Z" } },
  ],
  [
    { homeLocation: { lat: "", lng: "" }, city: "York" },
    { label: "York", point: null },
  ],
  [null, { label: null, point: null }],
])("the home area of the profile %j", (profile, home) => {
  expect(homeOfMe(profile)).toEqual(home);
});
