import { groupRoutes, type LngLat, routeTravelledFraction } from "./geometry.rules";

const at = (east: number, north: number): LngLat => [east / 111_195, north / 111_195];

test("on a road that is used twice, the previous index decides which part is trimmed", () => {
  const line = [at(0, 0), at(0, 500), at(0, 1000), at(5, 1000), at(5, 500), at(5, 0)];
  expect(routeTravelledFraction(at(0, 100), line)?.index).toBe(0);
  expect(routeTravelledFraction(at(0, 100), line, { fromIndex: 4 })?.fraction).toBeCloseTo(0.95, 2);
  expect(routeTravelledFraction(at(5, 0), line, { fromIndex: 4 })?.fraction).toBe(0.995);
  expect(routeTravelledFraction(at(50, 100), line)).toBeNull();
});

test("pins a kilometre apart are grouped at zoom 12, but not at zoom 14", () => {
  const pins = [0, 0.009].map((north) => ({ routeId: String(north), lat: 45 + north, lng: 0 }));
  expect([12, 14].map((zoom) => groupRoutes(pins, zoom).length)).toEqual([1, 2]);
});
