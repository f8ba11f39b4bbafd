import { numeric, record, text } from "@/lib/read";
import { nameIn, namesPeople, type People, shopName } from "../messages/people.rules";
import type { ChatMessage, ShopContext } from "../types.rules";

type Viewer = string | null | undefined;

export type Chip = { emoji: string; count: number; mine: boolean; userIds: string[] };

/** The viewer's latest reaction to a message, kept until a page confirms it. */
export type PendingReaction = {
  emoji: string | null;
  at: number;
  /** When the service accepted the reaction. */
  doneAt: number | null;
  /** The reaction to restore after a failure. */
  base: string | null;
};
export type PendingReactions = ReadonlyMap<string, PendingReaction>;

const PENDING_MAX_AGE_MS = 30_000;

export const myReaction = (reactions: unknown, me: Viewer) => (me && text(record(record(reactions)[me]).emoji)) || null;

/** Choosing the current emoji again removes the reaction. */
export const nextReaction = (current: string | null, picked: string) => (current === picked ? null : picked);

export function applyReaction(message: ChatMessage, userId: Viewer, emoji: string | null, at: number): ChatMessage {
  if (!userId || myReaction(message.reactions, userId) === emoji) return message;
  if (emoji) return { ...message, reactions: { ...message.reactions, [userId]: { emoji, at } } };
  const { [userId]: _, ...reactions } = message.reactions ?? {};
  return { ...message, reactions };
}

const ascending = <T>(a: T, b: T) => Number(a > b) - Number(a < b);

/** Sorted by the number of people, then by the time of the first reaction. */
export function summarizeReactions(reactions: unknown, me: Viewer): Chip[] {
  const groups = new Map<string, { userId: string; at: number }[]>();
  for (const [userId, reaction] of Object.entries(record(reactions))) {
    const emoji = text(record(reaction).emoji);
    const at = numeric(record(reaction).at) ?? Number.POSITIVE_INFINITY;
    if (userId && emoji) groups.set(emoji, [...(groups.get(emoji) ?? []), { userId, at }]);
  }
  for (const people of groups.values()) people.sort((a, b) => ascending(a.at, b.at) || ascending(a.userId, b.userId));
  return [...groups]
    .sort(([, a], [, b]) => b.length - a.length || ascending(a[0]?.at, b[0]?.at))
    .map(([emoji, people]) => {
      const userIds = people.map(({ userId }) => userId);
      return { emoji, count: userIds.length, mine: !!me && userIds.includes(me), userIds };
    });
}

export function reactorNames({ userIds }: Chip, people: People, shop: ShopContext | null | undefined, me: Viewer) {
  const firstOther = userIds.find((id) => id !== me);
  return userIds.flatMap((id) => {
    if (id === me) return "You";
    if (namesPeople(shop)) return nameIn(people, id) || "Someone";
    return id === firstOther ? shopName(shop) : [];
  });
}

export function joinNames(names: readonly string[]) {
  const named = names.filter(Boolean);
  return named.length > 1 ? `${named.slice(0, -1).join(", ")} and ${named.at(-1)}` : (named[0] ?? "");
}

export function reactionLabel(emoji: string, names: readonly string[]) {
  const who = joinNames(names);
  return who ? `${who} reacted ${emoji}` : `Reacted ${emoji}`;
}

export function overlayPending(messages: ChatMessage[], pending: PendingReactions, me: Viewer) {
  if (!pending.size) return messages;
  const overlaid = messages.map((message) => {
    const entry = pending.get(message.id);
    return entry ? applyReaction(message, me, entry.emoji, entry.at) : message;
  });
  return overlaid.some((message, at) => message !== messages[at]) ? overlaid : messages;
}

/** Only a page that was requested after the service accepted a reaction can confirm it. */
export function prunePending(
  pending: PendingReactions,
  page: readonly ChatMessage[],
  me: Viewer,
  pollStartedAt: number,
  maxAge = PENDING_MAX_AGE_MS,
): PendingReactions {
  const kept = [...pending].filter(([messageId, { emoji, at, doneAt }]) => {
    const polled = page.find(({ id }) => id === messageId);
    const confirmed =
      doneAt !== null && pollStartedAt >= doneAt && polled && myReaction(polled.reactions, me) === emoji;
    return !confirmed && pollStartedAt - at <= maxAge;
  });
  return kept.length === pending.size ? pending : new Map(kept);
}
