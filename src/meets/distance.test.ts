import { formatKm } from "./distance.rules";
import { formatApproxKm } from "./place.rules";

test.each([
  [0, "100 m", "~1 km"],
  [0.96, "1000 m", "~1 km"],
  [9.96, "10.0 km", "~10 km"],
  [12345.6, "12,346 km", null],
  [-1, null, null],
])("the distance %d km is formatted", (km, exact, about) => {
  expect([formatKm(km), formatApproxKm(km)]).toEqual([exact, about]);
});
