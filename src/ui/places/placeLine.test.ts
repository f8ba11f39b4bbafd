import { joinPlaceParts, mapsDestination, mapsDirectionsUrl, mapsSearchUrl } from "./placeLine.rules";

test.each([
  [["123 Main St, Toronto, ON M5V 1A1", "Toronto", "Ontario", "M5V1A1"], "123 Main St, Toronto, ON M5V 1A1"],
  [["Ontario", "ON"], "Ontario, ON"],
  [["ON", "Ontario"], "ON"],
  [["Toronto", "toronto."], "Toronto"],
  [["Montréal", "Montreal"], "Montréal"],
  [["San Juan, PR", "Puerto Rico"], "San Juan, PR, Puerto Rico"],
  [["90210", "90210"], "90210"],
  [["90210-1234", "90210"], "90210-1234, 90210"],
  [["Lot 5, , ", null, 7, "Lot 5"], "Lot 5"],
])("%j is joined into one line without repetition", (parts, line) => {
  expect(joinPlaceParts(parts)).toBe(line);
});

test("parts that are already shown are left out", () => {
  expect(joinPlaceParts(["Toronto", "ON"], ["Toronto"])).toBe("ON");
});

const pin = { lat: "43.65", lng: -79.38 };

test.each([
  [{ venue: "Venue TBA", ...pin }, "43.65,-79.38"],
  [{ venue: "Lot 5", address: "1 Main St", city: "Toronto", ...pin }, "Lot 5, 1 Main St, Toronto"],
  [{ venue: "Lot 5", address: "1 Main St", city: "Toronto", ...pin, hideAddress: true }, "Lot 5, Toronto"],
  [{ address: "TBD" }, null],
  [{ city: "Toronto", lat: "", lng: "" }, null],
  [{ lat: 91, lng: 10 }, null],
  [{ lat: 0, lng: 0 }, null],
])("the destination of a map link for %j", (place, aim) => {
  expect(mapsDestination(place)).toBe(aim);
});

test("map links are encoded, and leave out the id of a hidden place", () => {
  const place = { venue: "Lot 5 & co\ud83c", city: "Toronto", placeId: "a/b?" };
  const maps = "https://www.google.com/maps";
  expect(mapsSearchUrl(place)).toBe(
    `${maps}/search/?api=1&query=Lot%205%20%26%20co,%20Toronto&query_place_id=a%2Fb%3F`,
  );
  expect(mapsDirectionsUrl({ ...place, hideAddress: true })).toBe(
    `${maps}/dir/?api=1&destination=Lot%205%20%26%20co,%20Toronto&travelmode=driving&dir_action=navigate`,
  );
  expect(mapsDirectionsUrl(pin, { navigate: false })).toBe(
    `${maps}/dir/?api=1&destination=43.65,-79.38&travelmode=driving`,
  );
  expect(mapsSearchUrl({})).toBeNull();
});
