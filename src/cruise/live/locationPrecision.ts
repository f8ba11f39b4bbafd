import { read, write } from "@/platform/secureStore";

const KEY = "zv.locationPrecision.v1";

export const PRECISION_OPTIONS = [
  { key: "balanced", label: "Every 5 m", blurb: "Reports as you move. Easier on the battery." },
  { key: "precise", label: "Precise", blurb: "Reports every second, even parked. Uses more battery." },
] as const;

/** How often the live map reports the position. The setting belongs to the device, not to an account. */
export type LocationPrecision = (typeof PRECISION_OPTIONS)[number]["key"];

let cached: LocationPrecision | undefined;

export async function getLocationPrecision(): Promise<LocationPrecision> {
  if (cached) return cached;
  const stored = await read(KEY).catch(() => null);
  cached ??= stored === "precise" ? "precise" : "balanced"; // A choice made while reading takes precedence
  return cached;
}

export async function setLocationPrecision(key: LocationPrecision) {
  cached = key;
  await write(KEY, key).catch(() => {});
}

export const watchOptionsFor = (precision: string) => ({
  timeInterval: 1000,
  distanceInterval: precision === "precise" ? 0 : 5,
});
