import { kmBetween } from "./distance";

test.each([
  ["Toronto to Montreal", { lat: 43.6532, lng: -79.3832 }, { lat: 45.5019, lng: -73.5674 }, 504],
  ["across the date line", { lat: 0, lng: 179.5 }, { lat: 0, lng: -179.5 }, 111],
  ["between opposite points", { lat: 12, lng: 30 }, { lat: -12, lng: -150 }, 20_015],
])("the distance is correct: %s", (_, a, b, km) => expect(Math.round(kmBetween(a, b))).toBe(km));
