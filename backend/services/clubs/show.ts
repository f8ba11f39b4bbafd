import type { Context } from "hono";
import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Club, World } from "../../world/world";
import { idsFrom, reachFor } from "./rights";

/** A successful response. Clients read some fields at the top level and some under `data`. */
export const answer = (c: Context, fields: object = {}, status: 200 | 201 = 200) =>
  c.json({ success: true, ...fields, data: fields }, status);

/** A club as clients read it, with its distance from the viewer's home. */
export function showClub(world: World, club: Club, viewerId: string | undefined, url: string) {
  const { inRange, km } = reachFor(world, club, viewerId);
  const adminIds = idsFrom(club, "admin");
  return {
    id: club.id,
    slug: club.slug,
    name: club.name,
    description: club.words,
    logoUrl: pictureUrl(club.emblem, url),
    coverImage: pictureUrl(club.cover, url),
    region: club.region ?? club.place?.region,
    regionCity: club.place?.city,
    regionState: club.place?.region,
    homeBase: club.place,
    established: String(club.established),
    features: club.features,
    requirements: club.requirements,
    vehicleEligibility: club.categories,
    vehicleRestriction: club.restriction ?? null,
    vehicleRestrictionSince: club.restrictedAt && iso(club.restrictedAt),
    official: club.official === true,
    status: "active",
    ownerId: adminIds[0],
    adminIds,
    memberCount: club.members.length,
    followersEnabled: club.followersEnabled,
    followerCount: club.followers.length,
    marketTabs: club.marketTabs,
    customRoles: club.customRoles,
    monthlyFee: (club.monthlyFee ?? 0) / 100,
    oneTimeFee: (club.oneTimeFee ?? 0) / 100,
    joinMode: club.joinMode,
    scope: club.reach,
    listedAs: club.reach,
    radiusKm: club.radiusKm,
    distanceKm: km === null ? undefined : Math.max(1, Math.round(km)),
    inRange,
  };
}
