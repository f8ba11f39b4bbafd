import { oneOf } from "@/lib/read";
import type { Point } from "./mapData.rules";

export type LightPreset = "dawn" | "day" | "dusk" | "night";
export type MapTheme = "auto" | "day" | "night";

export type CarColorScheme = "dark" | "light";

export const MAP_THEMES = [
  { key: "auto", label: "Auto", blurb: "Follows sunrise and sunset, or your car's lights on its display" },
  { key: "day", label: "Day", blurb: "Always daylight" },
  { key: "night", label: "Night", blurb: "Always night" },
] as const;

/** Older profiles use "light" and "dark". */
export function parseMapTheme(value: unknown): MapTheme | null {
  if (value === "light") return "day";
  return value === "dark" ? "night" : oneOf(["auto", "day", "night"] as const, value);
}

export const parseCarColorScheme = (value: unknown) => oneOf<CarColorScheme>(["dark", "light"], value);

const DAY_MS = 86_400_000;
const TWILIGHT_MS = 30 * 60_000;
const RAD = Math.PI / 180;
const { sin, cos, asin, acos, round } = Math;

/**
 * Sunrise and sunset around the nearest noon, by the sunrise equation. During polar day or night it returns which of
 * the two it is.
 */
export function sunTimes(time: number, lat: number, lng: number) {
  const west = (RAD * -lng) / (2 * Math.PI);
  const days = time / DAY_MS - 0.5 + 2_440_588 - 2_451_545; // days since January 1, 2000
  const cycle = round(days - 0.0009 - west);
  const noon = 0.0009 + west + cycle;
  const anomaly = RAD * (357.5291 + 0.98560028 * noon);
  const centre = RAD * (1.9148 * sin(anomaly) + 0.02 * sin(2 * anomaly) + 0.0003 * sin(3 * anomaly));
  const longitude = anomaly + centre + RAD * 102.9372 + Math.PI;
  const declination = asin(sin(RAD * 23.4397) * sin(longitude));
  const hourAngle = (sin(RAD * -0.833) - sin(RAD * lat) * sin(declination)) / (cos(RAD * lat) * cos(declination));
  if (hourAngle > 1) return { polar: "night" } as const;
  if (hourAngle < -1) return { polar: "day" } as const;

  const transit = (day: number) => 2_451_545 + day + 0.0053 * sin(anomaly) - 0.0069 * sin(2 * longitude);
  const toTime = (julian: number) => (julian + 0.5 - 2_440_588) * DAY_MS;
  const sunset = transit(noon + acos(hourAngle) / (2 * Math.PI));
  return { polar: null, sunrise: toTime(2 * transit(noon) - sunset), sunset: toTime(sunset) };
}

function byClock(hour: number): LightPreset {
  if (hour >= 6 && hour < 8) return "dawn";
  if (hour >= 8 && hour < 18) return "day";
  return hour >= 18 && hour < 20 ? "dusk" : "night";
}

/** The light of a map: the chosen one, else by the sun at the map's position, else by the device's clock. */
export function presetFor(theme: MapTheme, time = Date.now(), position?: Point | null): LightPreset {
  if (theme !== "auto") return theme;
  if (!position || !Number.isFinite(position.lat + position.lng)) return byClock(new Date(time).getHours());
  const sun = sunTimes(time, position.lat, position.lng);
  if (sun.polar) return sun.polar;
  if (Math.abs(time - sun.sunrise) <= TWILIGHT_MS) return "dawn";
  if (Math.abs(time - sun.sunset) <= TWILIGHT_MS) return "dusk";
  return time > sun.sunrise && time < sun.sunset ? "day" : "night";
}

/** With the theme "auto", the light of a connected car has priority over the sun's. */
export function presetWithCar(
  theme: MapTheme,
  car: CarColorScheme | null,
  time = Date.now(),
  position?: Point | null,
): LightPreset {
  if (theme !== "auto" || !car) return presetFor(theme, time, position);
  return car === "dark" ? "night" : "day";
}
