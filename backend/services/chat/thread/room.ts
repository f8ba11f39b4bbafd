import { randomUUID } from "node:crypto";
import type { Context } from "hono";
import { refuse } from "../../../answers";
import type { ChatMessage, Member, MessageThread } from "../../../world/world";

/** One thread as one member may use it. Conversations and club groups differ in their rights and their responses. */
export type Room = {
  thread: MessageThread;
  /** Those that the member can see. */
  messages: ChatMessage[];
  memberIds: string[];
  canModerate: boolean;
  canPin: boolean;
  /** Polls and member mutes are for groups. */
  isGroup: boolean;
  /** Each gives the refusal, or null. */
  refusePosting: () => Response | null;
  refuseReacting: () => Response | null;
  /** The shop that the member sees in place of someone who answers for it. */
  shopFor?: (memberId: string) => { displayName: string; avatar?: string } | undefined;
  show: (message: ChatMessage) => object;
  /** A time as this service's clients send it back in `before`. */
  cursorOf: (time: number) => number | string;
  /** What a page of messages says beside them. */
  pageFields: (page: ChatMessage[]) => object;
  onMessage: (message: ChatMessage) => void;
  onReaction: (message: ChatMessage, emoji: string) => void;
};

export type InRoom = { Variables: { room: Room; member: Member } };

export const MESSAGE_GONE = "This message is gone.";

export const refuseGone = (c: Context) => refuse(c, 404, "NOT_FOUND", MESSAGE_GONE);

/** A message that is still there. */
export const findMessage = ({ messages }: Room, id: unknown) => messages.find((one) => one.id === id && !one.deletedAt);

/** Milliseconds, as a number or a text, or an ISO text. NaN for anything else. */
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
  // A cursor excludes its own time, so two messages with the same time could lose one between pages.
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

/** `since` leaves out what was written before the member joined. */
export function unreadIn(thread: MessageThread, memberId: string, since = 0) {
  const readAt = Math.max(since, thread.readUpTo.find((read) => read.memberId === memberId)?.readAt ?? 0);
  const silent = [memberId, ...mutedBy(thread, memberId)];
  return thread.messages.filter((one) => one.createdAt > readAt && !one.deletedAt && !silent.includes(one.authorId))
    .length;
}
