import { randomUUID } from "node:crypto";
import type { Context } from "hono";
import { refuse } from "../../../answers";
import type { ChatMessage, Member, MessageThread } from "../../../world/world";

/** A thread as one member may use it. Conversations and club groups differ in their rights and responses. */
export type Room = {
  thread: MessageThread;
  /** The messages that the member can see. */
  messages: ChatMessage[];
  memberIds: string[];
  canModerate: boolean;
  canPin: boolean;
  /** Only groups have polls and can mute single members. */
  isGroup: boolean;
  /** Both return the refusal, or null. */
  refusePosting: () => Response | null;
  refuseReacting: () => Response | null;
  /** The shop to show as the author where a member answers for it. */
  shopFor?: (memberId: string) => { displayName: string; avatar?: string } | undefined;
  show: (message: ChatMessage) => object;
  /** Writes a time as the service's clients expect it in the `before` cursor. */
  cursorOf: (time: number) => number | string;
  /** Further fields of a page of messages. */
  pageFields: (page: ChatMessage[]) => object;
  onMessage: (message: ChatMessage) => void;
  onReaction: (message: ChatMessage, emoji: string) => void;
};

export type InRoom = { Variables: { room: Room; member: Member } };

export const MESSAGE_GONE = "This message is gone.";

export const refuseGone = (c: Context) => refuse(c, 404, "NOT_FOUND", MESSAGE_GONE);

/** The message with this id, unless it was deleted. */
export const findMessage = ({ messages }: Room, id: unknown) => messages.find((one) => one.id === id && !one.deletedAt);

/** Reads milliseconds, as a number or a text, or ISO text. NaN for anything else. */
export const timeOf = (value: unknown) => Number(value) || Date.parse(String(value));

/** The newest `limit` of `all` before the request's cursor, oldest first. */
export function pageBefore(c: Context<InRoom>, all: ChatMessage[], limit: number) {
  const before = timeOf(c.req.query("before")) || Number.POSITIVE_INFINITY;
  const older = all.filter(({ createdAt }) => createdAt < before);
  const page = older.slice(-limit);
  const nextBefore = page[0] && older.length > page.length ? c.var.room.cursorOf(page[0].createdAt) : null;
  return { page, nextBefore };
}

export function append(thread: MessageThread, fields: Omit<ChatMessage, "id" | "reactions" | "createdAt">) {
  // Each message gets a time of its own: the next page starts before the cursor's time, and would skip a second message
  // with the same one.
  const createdAt = Math.max(Date.now(), (thread.messages.at(-1)?.createdAt ?? 0) + 1);
  const message: ChatMessage = { id: randomUUID(), reactions: {}, createdAt, ...fields };
  thread.messages.push(message);
  return message;
}

export function erase(thread: MessageThread, message: ChatMessage, byModerator: boolean) {
  Object.assign(message, { deletedAt: Date.now(), reactions: {}, removedByModerator: byModerator || undefined });
  thread.pins = thread.pins?.filter(({ messageId }) => messageId !== message.id);
}

export const mutedBy = (thread: MessageThread, memberId: string) => thread.mutedMembers?.[memberId] ?? [];

/** `since` leaves out messages from before the member joined. */
export function unreadIn(thread: MessageThread, memberId: string, since = 0) {
  const readAt = Math.max(since, thread.readUpTo.find((read) => read.memberId === memberId)?.readAt ?? 0);
  const silent = [memberId, ...mutedBy(thread, memberId)];
  return thread.messages.filter((one) => one.createdAt > readAt && !one.deletedAt && !silent.includes(one.authorId))
    .length;
}
