import {
  boothLocationError,
  boothLocationForm,
  boothLocationFromPick,
  boothLocationPayload,
  boothLocationWithCountry,
} from "./location.rules";

const STORED = {
  address: "1 Main St",
  city: "Hamilton",
  province: "ON",
  coordinates: { lat: 43.2, lng: -79.8 },
  unit: "B",
};
const FORM = boothLocationForm(STORED);

test.each([
  [{ coordinates: { lat: 0, lng: 0 } }, { coordinates: null }],
  [{ coordinates: { lat: 95, lng: 1 } }, { coordinates: null }],
  [{ coordinates: { lat: "43.5", lng: "-79" } }, { coordinates: { lat: 43.5, lng: -79 } }],
  [{ country: "usa" }, { country: "United States" }],
  [{ province: "ON" }, { country: "Canada", province: "Ontario" }],
  [{ province: "Nowhere", country: "Canada" }, { province: "Nowhere" }],
  [{ noFixedAddress: "true" }, { noFixedAddress: false }],
])("the stored location %j fills the form with %j", (stored, form) => {
  expect(boothLocationForm(stored)).toMatchObject(form);
});

test("choosing a place replaces only the fields that it has", () => {
  const pick = { city: "Austin", state: "Texas", country: "United States", lat: 0, lng: 0 };
  expect(boothLocationFromPick(FORM, pick)).toEqual({
    ...FORM,
    city: "Austin",
    province: "Texas",
    country: "United States",
  });
});

test("choosing a country keeps the province only if it belongs to that country", () => {
  expect(boothLocationWithCountry(FORM, "Canada").province).toBe("Ontario");
  expect(boothLocationWithCountry(FORM, "United States").province).toBe("");
});

test.each([
  [{ city: " " }, "Add the city your shop is in."],
  [{ noFixedAddress: true }, "Add the city you work out of — customers find mobile shops by city."],
  [{ city: "Austin" }, "Which country is your shop in?"],
  [{ city: "Austin", province: "Texas" }, null],
])("the form %j has the problem %s", (typed, problem) => {
  expect(boothLocationError({ ...boothLocationForm(null), ...typed })).toBe(problem);
});

test("a mobile shop is saved without an address or pin, and a form without a pin keeps the stored one", () => {
  expect(boothLocationPayload(STORED, { ...FORM, noFixedAddress: true })).toMatchObject({
    address: "",
    coordinates: { lat: 0, lng: 0 },
    unit: "B",
  });
  expect(boothLocationPayload(STORED, { ...FORM, coordinates: null }).coordinates).toEqual(STORED.coordinates);
});
