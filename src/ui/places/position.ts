import { currentPosition, lastPosition, mayLocate, requestLocation } from "@/platform/location";
import type { Point } from "./mapData.rules";

/** Where the device is. Asks the member for permission if they haven't decided; null without it. */
export async function currentCoords(): Promise<Point | null> {
  try {
    if (!(await requestLocation())) return null;
    const { lat, lng } = (await lastPosition()) ?? (await currentPosition());
    return Number.isFinite(lat) && Number.isFinite(lng) ? { lat, lng } : null;
  } catch {
    return null;
  }
}

/** Where the device last was, for what must not ask the member anything. */
export async function coordsIfAllowed() {
  try {
    const known = (await mayLocate()) ? await lastPosition() : null;
    return known && { ...known, at: known.at || Date.now() };
  } catch {
    return null;
  }
}
