import { pictureUrl } from "../../pictures";
import type { Club, Home } from "../../world/world";
import { kmBetween } from "../near";

/** A club as lists show it, seen from where somebody lives. */
export function clubSummary(club: Club, home: Home | undefined, url: string) {
  const { city, region, country, lat, lng } = club.place;
  const distance = kmBetween(home, club.place);
  return {
    id: club.id,
    slug: club.slug,
    name: club.name,
    description: club.summary,
    about: club.words,
    logoUrl: pictureUrl(club.emblem, url),
    coverImage: pictureUrl(club.cover, url),
    regionCity: city,
    regionState: region,
    homeBase: { city, region, country, lat, lng },
    established: String(club.established),
    features: club.features,
    official: club.official === true,
    status: "active",
    ownerId: club.members.find(({ role }) => role === "owner")?.memberId,
    memberCount: club.members.length,
    followerCount: club.followers.length,
    monthlyFee: (club.monthlyFee ?? 0) / 100,
    joinMode: club.joinMode,
    scope: club.reach,
    listedAs: club.reach,
    radiusKm: club.radiusKm,
    distanceKm: distance === null ? undefined : Math.round(distance),
    inRange: club.reach === "global" || (distance !== null && distance <= (club.radiusKm ?? 100)),
  };
}
