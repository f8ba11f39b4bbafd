import { approxDistanceKm, instagramHandleOf, meetAddress, meetPlace, tbaMessage } from "./place.rules";

test("place fields fall back to the nested location, and a hidden address is null", () => {
  const meet = {
    city: "",
    state: "QC",
    latitude: "43.7",
    longitude: 200,
    location: { city: "Laval", address: "1 Rue A" },
  };
  expect(meetPlace(meet)).toEqual({ venue: "", line: "Laval, QC", lat: 43.7 });
  expect(meetAddress(meet)).toBe("1 Rue A, Laval, QC");
  expect(meetAddress({ ...meet, locationGate: { hidden: true } })).toBeNull();
});

test.each([
  ["true", { lat: "44", lng: "-79" }, 111],
  ["yes", { lat: 44, lng: -79 }, null],
  [true, { lat: 0, lng: 0 }, null],
  [true, { lat: 91, lng: -79 }, null],
])(
  "with locationTBA %p and the approximate position %p, the approximate distance is %p",
  (locationTBA, approxCoordinates, km) => {
    const distance = approxDistanceKm({ locationTBA, approxCoordinates }, { lat: 43, lng: "-79" });
    expect(distance && Math.round(distance)).toBe(km);
  },
);

test.each([
  ["https://www.Instagram.com/Car.Club_1?hl=en", "Car.Club_1"],
  ["https://instagram.com/p/abc", null],
  [" @car.club ", "car.club"],
  ["car.club", null],
  [`@${"a".repeat(31)}`, null],
])("the link %p contains the username %p", (link, handle) => {
  const meet = { onBehalfOf: { link } };
  expect(instagramHandleOf(meet)).toBe(handle);
  expect(tbaMessage(meet)).toContain(handle ? `check @${handle} on Instagram,` : "check the host,");
});
