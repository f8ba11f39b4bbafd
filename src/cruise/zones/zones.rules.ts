import { metresBetween } from "@/lib/distance";
import { clamp } from "@/lib/numbers";
import { record } from "@/lib/read";

/** A circle inside which the member is shown to nobody. Screens call it a private area. */
export type PrivacyZone = {
  id: string;
  label: string;
  lat: number;
  lng: number;
  radiusM: number;
  pausedUntil?: number;
};

/** With an `id`, it replaces that zone. */
export type ZoneInput = { id?: string; label?: string; lat: number; lng: number; radiusM: number };

export const MAX_ZONES = 5;

export function isZone(value: unknown): value is PrivacyZone {
  const { id, lat, lng, radiusM } = record(value);
  return typeof id === "string" && [lat, lng, radiusM].every(Number.isFinite);
}

export const isPaused = (zone: PrivacyZone, now = Date.now()) => (zone.pausedUntil ?? 0) > now;

export const activeZones = (zones: readonly PrivacyZone[], now = Date.now()) =>
  zones.filter((zone) => !isPaused(zone, now));

/** @public By the plain radius, paused zones included. Visibility is decided by `isInsideAnyZone`. */
export const zonesCovering = (zones: readonly PrivacyZone[], lat: number, lng: number) =>
  zones.filter((zone) => metresBetween(zone, { lat, lng }) <= zone.radiusM);

/** An edited zone keeps a pause that is still running. */
export const zoneOf = (id: string, { label, lat, lng, radiusM }: ZoneInput, before?: PrivacyZone): PrivacyZone => ({
  id,
  label: label?.trim() || "Private area",
  lat,
  lng,
  radiusM: clamp(Math.round(radiusM), 100, 5000),
  ...(before && isPaused(before) && { pausedUntil: before.pausedUntil }),
});
