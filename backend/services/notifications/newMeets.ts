import { normalizeMeetAlerts } from "@/account/settings/meetAlerts.rules";
import type { Meet, Member, Place, World } from "../../world/world";
import { canSeeMeet } from "../meets/rights";
import { kmBetween } from "../near";
import { notify } from "./notify";
import { settingsOf } from "./preferences";

function isInAlertArea(member: Member, where: Place) {
  const { scope, radiusKm } = normalizeMeetAlerts(settingsOf(member).meets);
  const { home } = member;
  if (scope === "radius") return (kmBetween(home, where) ?? Number.POSITIVE_INFINITY) <= radiusKm;
  if (scope === "province") return home?.region === where.region;
  return scope === "country" && (home?.country ?? "Canada") === where.country;
}

/**
 * Notifies of a new public meet: members who turned on notifications for its host or organizer page, and those whose
 * alert area it is in.
 */
export function announceMeet(world: World, meet: Meet) {
  if (!canSeeMeet(meet, {}) || meet.membersOnly) return;
  const { hostId, place: where } = meet;
  const notice = { message: meet.title, actionUrl: `/public-meets/${meet.id}` };
  const hostedAs = meet.hostProfileId ?? hostId;
  const fans = world.follows
    .filter((one) => one.followedId === hostedAs && one.notifyMeets)
    .map((one) => one.followerId);
  const nearby = world.members.filter((one) => !fans.includes(one.id) && isInAlertArea(one, where)).map(({ id }) => id);
  notify(world, fans, {
    ...notice,
    type: "followed_host_meet",
    title: "New meet from someone you follow",
    actorId: hostedAs,
  });
  notify(world, nearby, { ...notice, type: "meet_nearby", title: "New meet near you", actorId: hostId });
}
