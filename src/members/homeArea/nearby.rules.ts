import { type Raw, record, text } from "@/lib/read";
import { dotted, groupDigits } from "@/lib/text";
import { type LocalSuggestions, NEAR_KM, type NearbyCrew } from "../follows/suggestions.rules";

const NEARBY_CLUB_LIMIT = 6;
const GLOBAL_CLUB_FALLBACK_LIMIT = 3;

export const NEARBY_COPY = {
  title: "Near you",
  sub: "Clubs, crews and people around you. Join or follow a few — your feed and meets start here. Nothing is required.",
  clubs: "Clubs near you",
  crews: "Crews & organizers near you",
  people: "People near you",
  clubsGlobal: "No clubs near you yet — these are open to anyone.",
  startClub: "Start a club",
  nothing: "It’s quiet around you so far — you’re early. Meets, clubs and people near you will show up as they join.",
  unclaimed: "Unclaimed",
  failed: "Couldn’t load what’s near you right now. You can carry on — it’s all in the app later.",
};

const membersOf = (club: Raw) => Number(club.memberCount) || 0;
const distanceOf = ({ distanceKm }: Raw) => (Number.isFinite(distanceKm) ? Number(distanceKm) : Number.MAX_VALUE);
const largestFirst = (one: Raw, other: Raw) => membersOf(other) - membersOf(one);

/** The clubs near the member. If there are none, the largest clubs that are open to everyone. */
export function pickNearbyClubs<Club extends Raw>(local: Club[], global: Club[]) {
  const near = local
    .filter(({ id, listedAs, inRange }) => id && listedAs !== "global" && inRange !== false)
    .sort((one, other) => distanceOf(one) - distanceOf(other) || largestFirst(one, other));
  if (near.length) return { clubs: near.slice(0, NEARBY_CLUB_LIMIT), fallback: "none" as const };

  const open = global.filter(({ id }) => id).sort(largestFirst);
  const fallback = open.length ? ("global" as const) : ("none" as const);
  return { clubs: open.slice(0, GLOBAL_CLUB_FALLBACK_LIMIT), fallback };
}

export const anythingNearby = (clubs: unknown[], suggestions: LocalSuggestions | null) =>
  clubs.length > 0 || !!(suggestions?.crews.items.length || suggestions?.people.items.length);

export function distanceLine(km: unknown) {
  if (typeof km !== "number" || !Number.isFinite(km) || km < 0) return null;
  return km <= 5 ? "Within 5 km" : `~${groupDigits(km)} km away`;
}

export const widenedNote = (nearKm = NEAR_KM) => `Nothing within ${nearKm} km yet — here’s the closest.`;

export function crewLine({ city, upcomingCount, meetCount }: Pick<NearbyCrew, "city" | "upcomingCount" | "meetCount">) {
  const meets = upcomingCount || meetCount;
  const noun = `${upcomingCount ? "upcoming " : ""}${meets === 1 ? "meet" : "meets"}`;
  return dotted(city, meets > 0 && `${meets} ${noun}`);
}

export function clubLine(club: Raw) {
  const { city, region } = record(club.homeBase);
  const place = [city, region, club.regionCity, club.regionState].map((name) => text(name)).find(Boolean);
  const members = membersOf(club);
  return dotted(
    place,
    distanceLine(club.distanceKm),
    members > 0 && `${members} ${members === 1 ? "member" : "members"}`,
  );
}

/** The button's label: clubs with dues or car rules take applications instead of direct joins. */
export function clubActionLabel({ monthlyFee, oneTimeFee, vehicleRestriction }: Raw) {
  const hasDues = Number(monthlyFee) > 0 || Number(oneTimeFee) > 0;
  const hasRule = vehicleRestriction !== undefined && vehicleRestriction !== null && vehicleRestriction !== false;
  return hasDues || hasRule ? "APPLY" : "JOIN";
}
