import { Hono } from "hono";
import { number, type Raw } from "@/lib/read";
import { readPoint } from "@/ui/places/mapData.rules";
import { readJson } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Meet, World } from "../../world/world";
import { kmBetween } from "../near";
import { findMember } from "../users/people";
import { reply } from "./action";
import { checkIn, goingOn, nightFor } from "./guestList";
import { runningSlot } from "./schedule";

const MEET_RADIUS_M = 400;
/** Positions that are less accurate than this are ignored. */
const WORST_ACCURACY_M = 200;
const STAY_MS = 30 * 60_000;
const PACE_SEC = { atMeet: 300, otherwise: 900 };

/** Whether the position in a request lies in the meet's area. */
export function isAtMeet(meet: Meet, { lat, lng, accuracy }: Raw) {
  const km = kmBetween(readPoint(lat, lng) ?? undefined, meet.place);
  return km !== null && !meet.locationTBA && number(accuracy) <= WORST_ACCURACY_M && km * 1000 <= MEET_RADIUS_M;
}

/** The member's places at running meets where they aren't checked in yet. */
const unconfirmedPlaces = (world: World, memberId: string) =>
  world.meets.flatMap((meet) => {
    const slot = !meet.deletedAt && !meet.locationTBA && runningSlot(meet);
    const place = slot && goingOn(meet, nightFor(meet, slot.date)).find((one) => one.memberId === memberId);
    return place && !place.checkIn ? { meet, place } : [];
  });

/** A ping's position is compared and forgotten: it is neither stored nor logged. */
export const presence = (world: World) =>
  new Hono().post("/presence/ping", membersOnly(world), async (c) => {
    const { memberId } = c.var;
    if (findMember(world, memberId)?.privacy.verifyMeetPresence === false) {
      return reply(c, { optedOut: true, wantsLocation: false, nextPingSec: PACE_SEC.otherwise });
    }
    const body = await readJson(c);
    for (const { meet, place } of body.lat === undefined ? [] : unconfirmedPlaces(world, memberId)) {
      place.hereSinceAt = isAtMeet(meet, body) ? (place.hereSinceAt ?? Date.now()) : undefined;
      if (place.hereSinceAt && Date.now() - place.hereSinceAt >= STAY_MS) checkIn(place, "presence");
    }
    const wantsLocation = unconfirmedPlaces(world, memberId).length > 0;
    return reply(c, {
      optedOut: false,
      wantsLocation,
      nextPingSec: wantsLocation ? PACE_SEC.atMeet : PACE_SEC.otherwise,
    });
  });
