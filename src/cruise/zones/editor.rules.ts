import { radians } from "@/lib/distance";
import { clamp } from "@/lib/numbers";
import { isPaused, type PrivacyZone } from "./zones.rules";

export const SIZE_PRESETS = [100, 250, 500, 1000];
export const NEW_RADIUS_M = 1000;
/** In layout points. The ring has a fixed size on the screen, so the map's zoom determines the radius. */
export const RING_RADIUS = 60;

/** At zoom 0 on the equator, for a map view with tiles of 512 points. */
const METRES_PER_POINT = 78_271.51696;

const ringAtZoomZero = (lat: number) => RING_RADIUS * METRES_PER_POINT * Math.cos(radians(lat));

export const radiusFromZoom = (zoom: number, lat: number) =>
  clamp(Math.round(ringAtZoomZero(lat) / 2 ** zoom), 100, 5000);

export const zoomForRadius = (radius: number, lat: number) => Math.log2(ringAtZoomZero(lat) / radius);

export const fmtRadius = (metres: number) =>
  metres < 1000 ? `${metres} m` : `${(metres / 1000).toFixed(metres % 1000 ? 1 : 0)} km`;

export const matchedPreset = (radius: number) =>
  SIZE_PRESETS.find((preset) => Math.abs(radius - preset) / preset < 0.08);

export function zoneLine(zone: PrivacyZone, now = Date.now()) {
  const hoursLeft = Math.max(1, Math.round(((zone.pausedUntil ?? now) - now) / 3_600_000));
  if (isPaused(zone, now)) return `Paused — visible here for ${hoursLeft}h`;
  const radius = zone.radiusM < 1000 ? `${zone.radiusM} m` : `${zone.radiusM / 1000} km`;
  return `${radius} around this spot · tap to edit`;
}
