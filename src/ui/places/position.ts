import { currentPosition, lastPosition, mayLocate, requestLocation } from "@/platform/location";
import type { Point } from "./mapData.rules";

/** The device's position. Asks for the permission if the member hasn't decided yet; null without it. */
export async function currentCoords(): Promise<Point | null> {
  try {
    if (!(await requestLocation())) return null;
    const { lat, lng } = (await lastPosition()) ?? (await currentPosition());
    return Number.isFinite(lat) && Number.isFinite(lng) ? { lat, lng } : null;
  } catch {
    return null;
  }
}

/** The device's last known position, if access is already allowed. Never asks for the permission. */
export async function coordsIfAllowed() {
  try {
    const known = (await mayLocate()) ? await lastPosition() : null;
    return known && { ...known, at: known.at || Date.now() };
  } catch {
    return null;
  }
}
