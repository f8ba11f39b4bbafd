import { timingSafeEqual } from "node:crypto";
import type { Meet, MeetDay, Route, World } from "../../world/world";
import { dayAccessOf, holdsDay } from "../meets/dayAccess";
import { findMeet, signFor } from "../meets/rights";

const GRANT_MS = 24 * 3_600_000;

export const findRoute = (world: World, id: unknown) => world.routes.find((route) => route.id === id);

/** Whether a member may share the route with others, in a lobby or at a meet. */
export const mayPassOn = (route: Route, memberId: string | undefined) =>
  route.privacy !== "private" || route.ownerId === memberId;

function grantFor(meet: Meet, routeId: string, expiry: string) {
  const signature = [1, 2].map((half) => signFor(meet, `route ${routeId} ${expiry} ${half}`)).join("");
  return `${meet.id}.${expiry}.${signature.slice(0, 32)}`;
}

function isGrantFor(world: World, route: Route, grant: string) {
  const [meetId, expiry = ""] = grant.split(".");
  const meet = findMeet(world, meetId);
  if (!meet || !mayPassOn(route, meet.hostId) || !(Number.parseInt(expiry, 36) > Date.now())) return false;
  const given = Buffer.from(grant);
  const expected = Buffer.from(grantFor(meet, route.id, expiry));
  return given.length === expected.length && timingSafeEqual(given, expected);
}

/** A private route is also visible with a grant, and to the members of a lobby that follows it. */
export const canSeeRoute = (world: World, route: Route, viewerId: string | undefined, grant = "") =>
  mayPassOn(route, viewerId) ||
  isGrantFor(world, route, grant) ||
  world.lobbies.some(
    ({ routeId, members }) => routeId === route.id && members.some(({ memberId }) => memberId === viewerId),
  );

/** The meet's days with a grant for each route that the viewer has access to. Other routes are marked as locked. */
export function withRouteGrants(world: World, meet: Meet, viewerId: string | undefined, days: MeetDay[] | undefined) {
  if (!days?.some(({ sessions }) => sessions.some(({ routeId }) => routeId))) return days;
  const access = dayAccessOf(world, meet, viewerId);
  const expiry = (Date.now() + GRANT_MS).toString(36);
  return days.map((day) => ({
    ...day,
    sessions: day.sessions.map(({ routeId, ...session }) => {
      if (!routeId) return session;
      if (!holdsDay(access, day.id)) return { ...session, routeLocked: true };
      return { ...session, routeId, routeGrant: grantFor(meet, routeId, expiry) };
    }),
  }));
}
