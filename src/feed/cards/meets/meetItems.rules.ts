import { isRecord, number, type Raw, record, text } from "@/lib/read";
import { hostMeetFlyer } from "@/meets/cards/hostMeet.rules";
import type { FeedItem } from "../../feed.rules";

export const MEET_GOING_KIND = "meet_going";
export const NEARBY_MEET_KIND = "nearby_meet";

export const isMeetCardKind = (contentType: unknown) =>
  contentType === MEET_GOING_KIND || contentType === NEARBY_MEET_KIND;

const hasMeet = ({ meet }: Raw) => text(record(meet).id) !== "";

/** Whether an item tells that members whom the viewer follows are attending a meet. */
export const isMeetGoingItem = (item: FeedItem) =>
  item.contentType === MEET_GOING_KIND &&
  hasMeet(item) &&
  Array.isArray(item.goers) &&
  item.goers.length > 0 &&
  typeof record(item.author).id === "string";

export const isNearbyMeetItem = (item: FeedItem) => item.contentType === NEARBY_MEET_KIND && hasMeet(item);

export type Goer = { id: string; name: string; username: string; avatar: string | null };

export const goersOf = ({ goers }: Raw): Goer[] =>
  (Array.isArray(goers) ? goers : []).map((goer) => {
    const { id, name, username, avatar } = record(goer);
    return { id: text(id), name: text(name), username: text(username), avatar: text(avatar) || null };
  });

/** Whether to hide the item, since the viewer has blocked everyone named in it. */
export function goingHiddenBy(item: Raw, blocked: ReadonlySet<string>) {
  const named = Array.isArray(item.goerIds) ? item.goerIds : [];
  const ids = named.length > 0 ? named : goersOf(item).map(({ id }) => id);
  return ids.length > 0 && ids.every((id) => blocked.has(id));
}

/** "Ana, Ben and 3 others are going" */
export function goingHeadline(names: readonly unknown[], count = 0) {
  const known = names.filter((name): name is string => text(name).trim() !== "");
  const total = Math.max(count, known.length);
  if (known.length === 0) return "";
  if (total === 1) return `${known[0]} is going`;
  if (total <= 3 && known.length === total) return `${known.slice(0, -1).join(", ")} and ${known.at(-1)} are going`;
  const shown = known.slice(0, 2);
  const rest = total - shown.length;
  return `${shown.join(", ")} and ${rest} ${rest === 1 ? "other" : "others"} are going`;
}

export function goingTitleOf(item: Raw) {
  const names = goersOf(item).map(({ name, username }) => name || (username && `@${username}`));
  return text(item.title).trim() || goingHeadline(names.filter(Boolean), number(item.goingCount));
}

/** "Hamilton · 3.3 km" */
export function nearbyLabel({ areaLabel, distanceKm }: { areaLabel?: unknown; distanceKm?: unknown }) {
  const area = text(areaLabel).trim() || "near you";
  const label = area.charAt(0).toUpperCase() + area.slice(1);
  if (typeof distanceKm !== "number" || !Number.isFinite(distanceKm) || distanceKm < 0) return label;
  return `${label} · ${distanceKm < 10 ? distanceKm.toFixed(1) : Math.round(distanceKm)} km`;
}

const TEXTS = [
  "date",
  "endDate",
  "startTime",
  "recurrenceType",
  "city",
  "state",
  "venue",
  "timezone",
  "meetType",
  "externalTicketUrl",
] as const;

/** @public */
export type CardMeet = ReturnType<typeof meetCardFromSummary>;

/** Converts a feed item's summary of a meet to the fields that a meet card needs. Missing fields are left out. */
export function meetCardFromSummary(summary: unknown, { goingCount = 0 }: { goingCount?: number } = {}) {
  const meet = record(summary);
  const image = text(meet.image).trim();
  const days = Array.isArray(meet.weeklyDays) ? meet.weeklyDays.filter((day) => typeof day === "string") : [];
  const price = number(meet.price);
  return {
    id: text(meet.id),
    title: text(meet.title).trim(),
    images: image ? [image] : [],
    isPaidEvent: meet.isPaidEvent === true,
    ticketingEnabled: meet.ticketingEnabled === true,
    attendeeCount: Math.max(number(meet.attendeeCount), number(goingCount)),
    ...Object.fromEntries(TEXTS.map((key) => [key, text(meet[key]).trim()]).filter(([, value]) => value)),
    ...(days.length > 0 && { weeklyDays: days }),
    ...(price > 0 && { price }),
    ...(isRecord(meet.busy) && { busy: meet.busy }),
    ...(isRecord(meet.classMix) && { classMix: meet.classMix }),
  };
}

export const asCardMeet = (summary: unknown, goingCount?: number) => meetCardFromSummary(summary, { goingCount });

/** The meet of a feed item, with the item's flyer as its picture. */
export const cardMeetOf = (item: FeedItem, goingCount?: number) =>
  asCardMeet({ ...record(item.meet), image: hostMeetFlyer(item) }, goingCount);
