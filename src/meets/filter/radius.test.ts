import { meetDistanceKm } from "../distance.rules";
import { circleRing, circleZoom, radiusAtStep, stepOfRadius } from "./radius.rules";

const HOME = { lat: 43.65, lng: -79.38 };

test("slider steps correspond to radii, and the circle on the map is closed", () => {
  expect([-1, 4.6, 9, 12].map(radiusAtStep)).toEqual([5, 100, null, null]);
  expect([null, 30, 25].map(stepOfRadius)).toEqual([9, 5, 2]);
  const ring = circleRing(HOME, 25);
  expect(ring.at(-1)).toEqual(ring[0]);
  for (const [lng, lat] of ring) expect(meetDistanceKm({ coordinates: { lat, lng } }, HOME)).toBeCloseTo(25);
});

test.each([5, 250])("a circle of %d km is as high on the map as asked for", (radiusKm) => {
  const zoom = circleZoom(HOME, radiusKm, 164);
  const metresPerPoint = (78_271.5 * Math.cos((HOME.lat * Math.PI) / 180)) / 2 ** zoom;
  expect((2000 * radiusKm) / metresPerPoint / 164).toBeCloseTo(1, 2);
});
