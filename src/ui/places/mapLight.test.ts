import { presetFor, sunTimes } from "./mapLight.rules";

const toronto = { lat: 43.7, lng: -79.4 };
const at = (iso: string) => Date.parse(`${iso}Z`);

test("sunrise and sunset in Toronto match the almanac", () => {
  const { sunrise = 0, sunset = 0 } = sunTimes(at("2025-03-20T17:00"), toronto.lat, toronto.lng);
  expect(Math.abs(sunrise - at("2025-03-20T11:19")) / 60_000).toBeLessThan(4);
  expect(Math.abs(sunset - at("2025-03-20T23:29")) / 60_000).toBeLessThan(4);
});

test.each([
  ["auto", "2025-03-20T10:35", toronto, "night"],
  ["auto", "2025-03-20T11:00", toronto, "dawn"],
  ["auto", "2025-03-20T17:00", toronto, "day"],
  ["auto", "2025-03-20T23:50", toronto, "dusk"],
  ["auto", "2025-03-21T05:00", toronto, "night"],
  ["auto", "2025-06-21T00:00", { lat: 78, lng: 15 }, "day"],
  ["auto", "2025-12-21T12:00", { lat: 78, lng: 15 }, "night"],
  ["night", "2025-03-20T17:00", toronto, "night"],
] as const)("a map with the theme %s at %s", (theme, time, place, light) => {
  expect(presetFor(theme, at(time), place)).toBe(light);
});

test("without a position the device's clock decides", () => {
  const lights = [5, 7, 17, 19, 20].map((hour) => presetFor("auto", new Date(2025, 5, 1, hour, 59).getTime()));
  expect(lights).toEqual(["night", "dawn", "day", "dusk", "night"]);
});
