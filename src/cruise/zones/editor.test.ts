import { fmtRadius, matchedPreset, radiusFromZoom, zoneLine, zoomForRadius } from "./editor.rules";

test("the ring's radius matches a map with 512-point tiles, within the limits", () => {
  // At zoom 12, the equator's 40,075 km are 512 × 4096 points long, and the ring's radius is 60 points.
  expect([12, 2, 20].map((zoom) => radiusFromZoom(zoom, 0))).toEqual([1147, 5000, 100]);
  expect(radiusFromZoom(zoomForRadius(250, 60), 60)).toBe(250);
});

test("sizes within 8 % of a preset are labelled as the preset, and a pause never shows 0 hours", () => {
  expect([1079, 1080].map(matchedPreset)).toEqual([1000, undefined]);
  expect([999, 1000, 1234, 1999].map(fmtRadius)).toEqual(["999 m", "1 km", "1.2 km", "2.0 km"]);
  const zone = { id: "a", label: "", lat: 0, lng: 0, radiusM: 1234, pausedUntil: 600_000 };
  expect(zoneLine(zone, 0)).toBe("Paused — visible here for 1h");
  expect(zoneLine(zone, 600_000)).toMatch(/^1.234 km around/);
});
