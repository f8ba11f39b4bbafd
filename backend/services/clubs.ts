import { Hono } from "hono";
import { pictureUrl } from "../pictures";
import { maybeMember, membersOnly } from "../tokens";
import type { Club, Home, World } from "../world/world";
import { kmBetween } from "./near";
import { findMember } from "./users/people";

/** A club as lists show it, seen from where somebody lives. */
function clubSummary(club: Club, home: Home | undefined, url: string) {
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

/** The clubs that one can find, and in which of them one is. */
export const clubs = (world: World) =>
  new Hono()
    .get("/clubs", maybeMember(world), (c) => {
      const scope = c.req.query("scope");
      const home = findMember(world, c.var.memberId ?? "")?.home;
      const listed = world.clubs
        .filter(({ reach }) => !scope || reach === scope)
        .map((club) => clubSummary(club, home, c.req.url))
        .filter(({ inRange }) => scope !== "local" || inRange);
      return c.json({ success: true, clubs: listed, needsHomeArea: scope === "local" && !home });
    })
    .get("/me/memberships", membersOnly(world), (c) => {
      const { memberId } = c.var;
      const home = findMember(world, memberId)?.home;
      const memberships = world.clubs.flatMap((club) => {
        const own = club.members.find((member) => member.memberId === memberId);
        return own ? [{ clubId: club.id, role: own.role, club: clubSummary(club, home, c.req.url) }] : [];
      });
      return c.json({ success: true, memberships });
    });
