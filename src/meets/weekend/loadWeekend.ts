import { kmBetween, type LatLng } from "@/lib/distance";
import { memberCache } from "@/lib/memberCache";
import { record } from "@/lib/read";
import { getThisWeekend } from "@/services/meets/reads";
import { getNotificationSettings } from "@/services/notifications";
import { normalizeRadiusKm } from "../distance.rules";
import { loadWhereabouts } from "../whereabouts";

type Near = LatLng & { radiusKm: number };

/** The area of the last load. */
const areas = memberCache<Near | null>();

/** Compares with a tolerance, because the device never reports exactly the same position twice. */
const isSameArea = (a: Near | null, b: Near | null) =>
  a && b ? a.radiusKm === b.radiusKm && kmBetween(a, b) < 1 : a === b;

async function loadArea() {
  const keep = areas.keeper();
  const [{ origin, ...where }, alerts] = await Promise.all([
    loadWhereabouts(true),
    getNotificationSettings().catch(() => null),
  ]);
  const near = origin && { ...origin, radiusKm: normalizeRadiusKm(record(alerts?.meets).radiusKm) };
  keep("last", near);
  return { ...where, near };
}

/**
 * The meets within the member's alert radius. To save time, the last area is requested at once, and another request
 * follows if it has changed.
 */
async function loadOwnWeekend() {
  const last = areas.get("last");
  const early = last === undefined ? undefined : getThisWeekend(last);
  early?.catch(() => {}); // A failure is handled where the request is awaited
  const { near, homeLabel, lacksHome } = await loadArea();
  const weekend = await (early && last !== undefined && isSameArea(last, near) ? early : getThisWeekend(near));
  return { ...weekend, isNear: !!near, homeLabel, needsHome: !near && lacksHome };
}

/** For guests, no position is sent. */
export const loadWeekend = async (signedIn: boolean) =>
  signedIn ? loadOwnWeekend() : { ...(await getThisWeekend()), isNear: false, homeLabel: null, needsHome: false };
