import { filled, list, record, text } from "@/lib/read";

// What the messages service returns about a thread besides its messages.

export type ChatTyper = { userId: string; name: string };

export const typersOf = (value: unknown) =>
  list<ChatTyper>(value, ({ userId, name }) =>
    text(userId) ? { userId: text(userId), name: text(name) || "Someone" } : null,
  );

export type ChatPin = { messageId: string; pinnedBy: string | null; pinnedAt: number; message: object | null };

/** The newest pin comes first. */
export const pinsOf = (value: unknown) =>
  list<ChatPin>(value, ({ messageId, pinnedBy, pinnedAt, message }) =>
    text(messageId)
      ? {
          messageId: text(messageId),
          pinnedBy: typeof pinnedBy === "string" ? pinnedBy : null,
          pinnedAt: Number(pinnedAt) || 0,
          message: message && typeof message === "object" ? message : null,
        }
      : null,
  ).sort((a, b) => b.pinnedAt - a.pinnedAt);

/** Null means that the response doesn't carry the list. */
export function mutedIdsOf(value: unknown) {
  if (!Array.isArray(value)) return null;
  const ids = value.filter((id) => typeof id === "string" && id.length >= 1 && id.length <= 128);
  return [...new Set<string>(ids)].sort();
}

type Reactor = {
  userId: string | null;
  username: string | null;
  displayName: string | null;
  avatar: string | null;
  isShop?: true;
  accountGone?: true;
  at?: number;
};
export type ReactionGroup = { emoji: string; count: number; people: Reactor[] };

const readReactor = (person: unknown): Reactor => {
  const { userId, username, displayName, avatar, isShop, accountGone, at } = record(person);
  return {
    userId: filled(userId),
    username: filled(username),
    displayName: filled(displayName),
    avatar: filled(avatar),
    ...(isShop === true && { isShop }),
    ...(accountGone ? { accountGone: true } : {}),
    ...(typeof at === "number" && { at }),
  };
};

/** Who reacted with which emoji, in the service's order. */
export const normalizeReactionGroups = (value: unknown) =>
  list<ReactionGroup>(value, ({ emoji, people }) => {
    const reactors = (Array.isArray(people) ? people : []).filter((one) => one && typeof one === "object");
    return filled(emoji) && reactors.length
      ? { emoji: text(emoji), count: reactors.length, people: reactors.map(readReactor) }
      : null;
  });
