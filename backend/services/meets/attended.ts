// The meets that a member has been to.
import { Hono } from "hono";
import { pictureUrl } from "../../pictures";
import { maybeMember, membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { areApart, hasPrivateProfile } from "../rights";
import { findMember } from "../users/people";
import { reply } from "./action";
import { dateOf, goingOn, pastPlaces } from "./guestList";
import { viewerOf } from "./rights";
import { showMeetRow } from "./show";

/** Whether the viewer may know which meets the member goes to. */
export function showsAttendance(world: World, memberId: string, viewerId: string | undefined) {
  const member = findMember(world, memberId);
  const viewer = findMember(world, viewerId ?? "");
  if (!member || member === viewer) return memberId === viewerId;
  return (
    member.privacy.showMeetAttendance !== false && !hasPrivateProfile(member) && !(viewer && areApart(member, viewer))
  );
}

/** The meets that a member attended, latest first, each with its dates in the same order. */
function visitsOf(world: World, memberId: string) {
  return world.meets
    .map((meet) => {
      const places = pastPlaces(meet, memberId);
      const datesOf = (some: typeof places) =>
        some
          .map((place) => dateOf(meet, place))
          .sort()
          .reverse();
      return { meet, places, dates: datesOf(places), verifiedDates: datesOf(places.filter(({ checkIn }) => checkIn)) };
    })
    .filter(({ dates }) => dates.length > 0)
    .sort((a, b) => (b.dates[0] ?? "").localeCompare(a.dates[0] ?? ""));
}

/**
 * A member's attendance record. A missing check-in counts as a no-show only where most other guests were checked in.
 */
export function reputationOf(world: World, memberId: string) {
  const visits = visitsOf(world, memberId);
  const places = visits.flatMap(({ meet, places }) => places.map((place) => ({ meet, place })));
  const missed = places.filter(({ meet, place }) => {
    const all = goingOn(meet, place.night);
    return !place.checkIn && all.filter(({ checkIn }) => checkIn).length > all.length / 2;
  });
  return {
    attended: visits.length,
    verified: visits.filter(({ verifiedDates }) => verifiedDates.length > 0).length,
    noShows: missed.length,
  };
}

export const attended = (world: World) => {
  /** Members see their own record even when it is hidden from others, and are told that it is. */
  function askedFor(userId: string | undefined, viewerId: string | undefined) {
    const memberId = userId || viewerId || "";
    const hidden = findMember(world, memberId)?.privacy.showMeetAttendance === false;
    return showsAttendance(world, memberId, viewerId) ? { memberId, hidden } : undefined;
  }

  return new Hono()
    .get("/attended", membersOnly(world), (c) => {
      const view = { world, viewer: viewerOf(c), url: c.req.url };
      const meets = visitsOf(world, c.var.memberId)
        .filter(({ meet }) => !meet.deletedAt)
        .map(({ meet, dates }) => ({
          ...showMeetRow(meet, view),
          attended: true,
          attendedDates: dates,
          timesAttended: dates.length,
          lastAttendedDate: dates[0],
        }));
      return c.json({ success: true, data: { meets } });
    })
    .get("/attended/count", maybeMember(world), (c) => {
      const asked = askedFor(c.req.query("userId"), c.var.memberId);
      if (!asked) return reply(c, { count: null, hidden: true });
      const meets = visitsOf(world, asked.memberId);
      const verified = meets.filter(({ verifiedDates }) => verifiedDates.length > 0).length;
      return reply(c, { count: meets.length, verified, hidden: asked.hidden });
    })
    .get("/attended/breakdown", maybeMember(world), (c) => {
      const asked = askedFor(c.req.query("userId"), c.var.memberId);
      if (!asked) return reply(c, { hidden: true, total: null, meets: [] });
      const meets = visitsOf(world, asked.memberId).map(({ meet, dates, verifiedDates }) => {
        const row = { count: dates.length, private: !!meet.isPrivate, gone: !!meet.deletedAt };
        // The privacy setting promises that private meets are counted and never named, even to their other guests.
        if (meet.isPrivate && asked.memberId !== c.var.memberId) return { ...row, meetId: null, title: "Private meet" };
        const image = pictureUrl(meet.pictures[0], c.req.url);
        return { ...row, meetId: meet.id, title: meet.title, image, lastAttended: dates[0], dates, verifiedDates };
      });
      return reply(c, { hidden: asked.hidden, total: meets.reduce((sum, { count }) => sum + count, 0), meets });
    });
};
