import { placeOfMeet } from "./places.rules";

test.each([
  [
    { state: "n.y.", city: "new  york" },
    { country: "United States", region: "New York", city: "New York" },
  ],
  [{ location: { country: "uk", state: "eng" } }, { country: "United Kingdom", region: "ENG", city: "" }],
  [{ state: "Bavaria" }, null],
])("the place of a meet with %j is %j", (meet, place) => expect(placeOfMeet(meet)).toEqual(place));
