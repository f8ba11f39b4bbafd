// A club's reach: it accepts members within a radius of its home city, or from anywhere. The service computes the
// distances.

import { numeric, record, text, trimmed } from "@/lib/read";
import { dotted } from "@/lib/text";
import type { MaybeClub } from "../clubs.rules";

export const MIN_RADIUS_KM = 25;
export const MAX_RADIUS_KM = 1000;
export const DEFAULT_RADIUS_KM = 100;
export const RADIUS_PRESETS_KM = [25, 50, 100, 250, 500, 1000];

export const OUT_OF_RANGE = "OUT_OF_RANGE";
export const HOME_AREA_REQUIRED = "HOME_AREA_REQUIRED";
const HOME_UNKNOWN = "HOME_UNKNOWN";
export const HOME_AREA_ROUTE = "/home-area";

export const SCOPE_LOCAL_TITLE = "Local";
export const SCOPE_GLOBAL_TITLE = "Global";
export const SCOPE_LOCAL_HINT =
  "For people who live near each other. Only members within your radius of the club’s home city can join. Most clubs should be local.";
export const SCOPE_GLOBAL_HINT =
  "Open to anyone, anywhere — for a car or a brand, not a place. Global clubs are listed in their own Global tab.";
export const HOME_AREA_PROMPT =
  "Set your home area to see clubs near you. Local clubs only take members who live nearby.";
export const HOME_AREA_JOIN_LABEL = "SET YOUR HOME AREA TO JOIN";

export const REACH_ERROR_WORDS = {
  [OUT_OF_RANGE]: "This club only accepts members who live nearby.",
  [HOME_AREA_REQUIRED]: "Set your home area first — this is a local club, and it only takes members who live nearby.",
  [HOME_UNKNOWN]: "Couldn’t check your home area just now — try again.",
};

export type ClubScope = "local" | "global";
export type HomeBase = { city: string | null; region: string | null; country: string | null; lat: number; lng: number };

/** A club's reach as the forms edit it. `homeBase` is null until a city has been chosen in this edit. */
export type ClubReach = { scope: ClubScope; radiusKm: number; homeBase: HomeBase | null; cityLabel: string | null };

export type JoinBlock = { code: typeof OUT_OF_RANGE | typeof HOME_AREA_REQUIRED; message: string };

export const clampRadius = (value: unknown) =>
  Math.min(MAX_RADIUS_KM, Math.max(MIN_RADIUS_KM, Math.round(numeric(value) ?? DEFAULT_RADIUS_KM)));

export function radiusIsValid(value: unknown) {
  const radius = numeric(value);
  return radius !== null && Math.round(radius) === clampRadius(radius);
}

export function placeOf(homeBase: unknown) {
  const { city, region, country } = record(homeBase);
  return text(city) || text(region) || text(country) || null;
}

export const isGlobalClub = (club: MaybeClub) => (text(club?.listedAs) || club?.scope) === "global";

export const reachPreview = (cityLabel: string | null, radius: unknown) =>
  `Members within ${clampRadius(radius)} km of ${trimmed(cityLabel) || "the club’s home city"} can join`;

export function reachLabelOf(club: MaybeClub) {
  if (text(club?.reachLabel)) return text(club?.reachLabel);
  if (!club?.scope && !club?.listedAs) return null;
  if (isGlobalClub(club)) return "Global";
  const place = placeOf(club.homeBase);
  return `Local · within ${clampRadius(club.radiusKm)} km${place ? ` of ${place}` : ""}`;
}

export const distanceLine = (club: MaybeClub) =>
  !isGlobalClub(club) && Number.isFinite(club?.distanceKm) ? `~${club?.distanceKm} km away` : null;

/** The reach and the viewer's distance in one line; empty when the club has neither. */
export const reachLine = (club: MaybeClub) => dotted(reachLabelOf(club), distanceLine(club));

export const outOfRangeMessage = (club: MaybeClub) =>
  `This club only accepts members within ${clampRadius(club?.radiusKm)} km of ${placeOf(club?.homeBase) ?? "its home base"}.`;

/**
 * Why a signed-in viewer can't ask to join. `inRange` is null when the viewer has no home area; undefined means
 * unknown.
 */
export function joinBlock(club: MaybeClub): JoinBlock | null {
  if (!club || isGlobalClub(club)) return null;
  if (club.inRange === false) return { code: OUT_OF_RANGE, message: outOfRangeMessage(club) };
  const isLocal = club.scope === "local" || club.listedAs === "local";
  return club.inRange === null && isLocal ? { code: HOME_AREA_REQUIRED, message: HOME_AREA_PROMPT } : null;
}

/** @public */
export function reachErrorWords(code: unknown, club?: MaybeClub) {
  if (code === OUT_OF_RANGE && club) return outOfRangeMessage(club);
  return Object.entries(REACH_ERROR_WORDS).find(([known]) => known === code)?.[1] ?? null;
}

type PickedCity = { label: string; lat: number | null; lng: number | null; home?: unknown };

/** Null for a province or a country, since those have no coordinates. */
export function homeBaseFromPick(pick: PickedCity | null | undefined): HomeBase | null {
  const lat = numeric(pick?.lat);
  const lng = numeric(pick?.lng);
  if (!pick || lat === null || lng === null) return null;
  const { city, region, country } = record(pick.home);
  return {
    city: text(city) || trimmed(pick.label.split(",")[0]) || null,
    region: text(region) || null,
    country: text(country) || null,
    lat,
    lng,
  };
}

export type ReachBody = { scope: "global" } | { scope: "local"; radiusKm: number; homeBase: HomeBase };
type CheckedReach = { ok: true; body: ReachBody } | { ok: false; error: string };

export function reachBody({ scope, radiusKm, homeBase }: ClubReach): CheckedReach {
  if (scope === "global") return { ok: true, body: { scope } };
  if (!radiusIsValid(radiusKm))
    return { ok: false, error: `Pick a radius between ${MIN_RADIUS_KM} and ${MAX_RADIUS_KM} km.` };
  if (!homeBase) return { ok: false, error: "Pick the club’s home city from the list." };
  return { ok: true, body: { scope: "local", radiusKm: clampRadius(radiusKm), homeBase } };
}
