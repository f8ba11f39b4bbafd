import { iso } from "../../answers";
import type { Member, World } from "../../world/world";

const DAY = 24 * 3_600_000;
const AWAY = 21 * DAY;

const NEWS = [
  {
    id: "club-chats",
    title: "Clubs have their own chat",
    body: "Plans, photos and lost gloves in one place. Open your club and tap Chat.",
    actionUrl: "/clubs",
    actionLabel: "See your clubs",
    days: 6,
  },
  {
    id: "meet-alerts",
    title: "Follow someone’s meets",
    body: "Tap the bell on a profile and hear when they post one.",
    actionUrl: "/meets",
    actionLabel: "Find a meet",
    days: 15,
  },
];

export function noteSeen(member: Member) {
  const now = Date.now();
  const { seenAt } = member;
  if (seenAt && now - seenAt > AWAY) member.returnedAt = now;
  member.seenAt = now;
}

/** The welcome for members who return after a long time, or who skipped steps when they signed up. */
export function welcomeOf(world: World, member: Member) {
  const now = Date.now();
  const { seenAt, returnedAt, welcomeHeldUntil, carDeclined } = member;
  const setup = [
    { key: "home", done: !!member.home },
    { key: "name", done: !!member.name && member.name !== member.username },
    { key: "photo", done: !!member.avatar && !member.avatar.startsWith("/default/") },
    { key: "follow", done: world.follows.some(({ followerId }) => followerId === member.id) },
  ];
  const { onboardedAt } = member;
  const isSettling = !!onboardedAt && now - onboardedAt > DAY && now - onboardedAt < 30 * DAY;
  const isBack = (returnedAt ?? 0) > now - DAY || (!!seenAt && now - seenAt > AWAY);
  const reasons = [
    ...(isBack ? ["returning"] : []),
    ...(isSettling && setup.some(({ done }) => !done) ? ["setup"] : []),
    ...(onboardedAt && !member.home ? ["home"] : []),
  ];
  const hasCar = world.cars.some(({ ownerId }) => ownerId === member.id);
  return {
    due: reasons.length > 0 && (welcomeHeldUntil ?? 0) <= now,
    reasons,
    setup,
    whatsNew: isBack ? NEWS.map(({ days, ...news }) => ({ ...news, publishedAt: iso(world.now - days * DAY) })) : [],
    onboarded: !!onboardedAt,
    fullOnboarding: !onboardedAt && !member.home,
    carOffer: !hasCar && !carDeclined,
    carOfferAs: member.showAs === "driver" ? "driver" : null,
  };
}

/** False when there is no such action. */
export function answerWelcome(member: Member, action: unknown) {
  if (action === "decline_car") member.carDeclined = true;
  else if (action === "snooze") member.welcomeHeldUntil = Date.now() + 3 * DAY;
  else if (action === "dismiss") member.welcomeHeldUntil = Date.now() + 30 * DAY;
  else return false;
  return true;
}
