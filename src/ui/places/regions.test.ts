import { countryNameOf, defaultCountryFor, regionLabel, regionOf, regionsOf, resolvePlace } from "./regions.rules";

test.each([
  ["on", "Ontario"],
  ["Ont.", "Ontario"],
  ["ontario ", "Ontario"],
  ["CA-ON", "Ontario"],
  ["CA", "California"],
  ["CA-XX", undefined],
  ["US-ON", undefined],
  ["Québec", "Quebec"],
  ["Washington, D.C.", "District of Columbia"],
  ["Washington", "Washington"],
  ["wash", "Washington"],
  ["Newfoundland", "Newfoundland and Labrador"],
  ["PEI", "Prince Edward Island"],
  ["P.E.I.", undefined],
  ["PR", "Puerto Rico"],
  ["constructor", undefined],
  ["", undefined],
])("%j is recognised as a region", (typed, name) => {
  expect(regionOf(typed)?.name).toBe(name);
});

test.each([
  ["U.S.", "United States"],
  ["United States of America", "United States"],
  ["CAN", "Canada"],
  ["Mexico", ""],
])("%j is recognised as a country", (typed, name) => {
  expect(countryNameOf(typed)).toBe(name);
});

test.each([
  [
    { pickedCountry: "Mexico", region: "Jalisco" },
    { country: "Mexico", region: "Jalisco" },
  ],
  [{ region: "TX" }, { country: "United States", region: "Texas" }],
  [
    { country: "canada", region: "bc" },
    { country: "Canada", region: "British Columbia" },
  ],
  [
    { country: "Canada", region: "TX" },
    { country: "United States", region: "Texas" },
  ],
  [{}, { country: "", region: "" }],
])("the place %j is completed", (place, resolved) => {
  expect(resolvePlace(place)).toEqual(resolved);
});

test.each([
  [{ homeLocation: { country: "Canada" } }, "America/Chicago", "Canada"],
  [{ homeLocation: "Toronto", "custom:country": "us", province: "ON" }, "", "United States"],
  [{ state: "Ohio" }, "America/Toronto", "United States"],
  [null, "America/Chicago", "United States"],
  [{}, "America/Montreal", "Canada"],
  [{}, "Europe/London", ""],
])("the preselected country for the profile %j in %s", (profile, zone, country) => {
  expect(defaultCountryFor(profile, zone)).toBe(country);
});

test("the regions that the shop forms offer", () => {
  expect(regionsOf("canada")).toHaveLength(13);
  expect(regionsOf("USA").slice(0, 2)).toEqual(["Alabama", "Alaska"]);
  expect(regionsOf("Mexico")).toEqual([]);
  expect(["Canada", "usa", ""].map(regionLabel)).toEqual(["Province", "State", "Province / State"]);
});
