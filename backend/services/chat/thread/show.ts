import { DELETED_TEXT } from "@/chat/messages/actions.rules";
import { clipPreview, shareLabelOf } from "@/chat/messages/replies.rules";
import { iso } from "../../../answers";
import { pictureUrl } from "../../../pictures";
import type { ChatMessage, MessageThread, Poll, World } from "../../../world/world";
import { findMember, goneAs } from "../../users/people";
import type { Room } from "./room";

const PICTURE_LABELS: Record<string, string> = { image: "Photo", sticker: "Sticker" };

export function nameOf(world: World, memberId: string) {
  const member = findMember(world, memberId);
  return member && !goneAs(world, member) ? member.name || member.username : null;
}

export const nameInRoom = (world: World, room: Room, memberId: string) =>
  room.shopFor?.(memberId)?.displayName ?? nameOf(world, memberId);

export const contentOf = ({ type, words }: ChatMessage, url: string) =>
  type in PICTURE_LABELS ? pictureUrl(words, url) : words;

const shareLabel = ({ id, type, words }: ChatMessage) => shareLabelOf({ id, type, content: words });

/** A message in one line, for quotes, pins, lists and notifications. */
export const previewOf = (message: ChatMessage) =>
  message.deletedAt
    ? DELETED_TEXT
    : (PICTURE_LABELS[message.type] ?? shareLabel(message) ?? clipPreview(message.words));

function showQuote(world: World, quoted: ChatMessage, url: string) {
  const { id, authorId, type, createdAt } = quoted;
  const quote = {
    id,
    senderId: authorId,
    senderName: nameOf(world, authorId),
    preview: previewOf(quoted),
    at: createdAt,
  };
  if (quoted.deletedAt) return { ...quote, type: "text", removed: true };
  if (type in PICTURE_LABELS) return { ...quote, type, imageUrl: contentOf(quoted, url) };
  return shareLabel(quoted) ? { ...quote, type: "share", shareUrl: quoted.words } : { ...quote, type: "text" };
}

export const isClosed = ({ closedAt, closesAt }: Poll) => !!closedAt || (!!closesAt && closesAt <= Date.now());

/** Polls are secret: only the viewer's own choice is in the response. */
function showPoll(poll: Poll, createdBy: string, viewerId: string) {
  const ballots = Object.values(poll.ballots);
  return {
    question: poll.question,
    options: poll.options.map((one) => ({ ...one, votes: ballots.filter((picks) => picks.includes(one.id)).length })),
    multi: poll.multi,
    closesAt: poll.closesAt ?? null,
    closedAt: poll.closedAt ?? null,
    closed: isClosed(poll),
    totalVoters: ballots.length,
    createdBy,
    myVotes: poll.ballots[viewerId] ?? [],
  };
}

export const showVoice = ({ voice }: ChatMessage, url: string) =>
  voice && { ...voice, url: pictureUrl(voice.url, url) };

/** Who besides the author has read a message. Members who send no read receipts don't see those of others. */
export function readsOf(world: World, { readUpTo }: MessageThread, message: ChatMessage, viewerId: string) {
  const tells = (id: string) => findMember(world, id)?.privacy.readReceipts !== false;
  const viewerTells = tells(viewerId);
  return readUpTo.filter(
    ({ memberId, readAt }) =>
      memberId !== message.authorId &&
      readAt >= message.createdAt &&
      (memberId === viewerId || (viewerTells && tells(memberId))),
  );
}

export const readersOf = (world: World, thread: MessageThread, message: ChatMessage, viewerId: string) => [
  message.authorId,
  ...readsOf(world, thread, message, viewerId).map(({ memberId }) => memberId),
];

/** The fields of a message that conversations and club groups share. */
export function showThreadMessage(
  world: World,
  one: ChatMessage,
  thread: MessageThread,
  viewerId: string,
  url: string,
) {
  const sent = {
    id: one.id,
    conversationId: thread.id,
    senderUserId: one.authorId,
    senderUsername: findMember(world, one.authorId)?.username,
    timestamp: one.createdAt,
    timestampISO: iso(one.createdAt),
    readBy: readersOf(world, thread, one, viewerId),
    reactions: Object.fromEntries(
      Object.entries(one.reactions).map(([who, { emoji, reactedAt }]) => [who, { emoji, at: reactedAt }]),
    ),
  };
  if (one.deletedAt) {
    const { removedByModerator } = one;
    return { ...sent, content: "", type: "text", deleted: true, deletedAt: iso(one.deletedAt), removedByModerator };
  }
  const quoted = one.replyTo ? thread.messages.find(({ id }) => id === one.replyTo) : undefined;
  return {
    ...sent,
    content: contentOf(one, url),
    type: one.type,
    replyTo: quoted && showQuote(world, quoted, url),
    voice: showVoice(one, url),
    poll: one.poll && showPoll(one.poll, one.authorId, viewerId),
    editedAt: one.editedAt && iso(one.editedAt),
  };
}

export const showPins = (world: World, room: Room) =>
  (room.thread.pins ?? []).flatMap((pin) => {
    const pinned = room.messages.find(({ id }) => id === pin.messageId);
    if (!pinned) return [];
    return {
      ...pin,
      message: { senderName: nameInRoom(world, room, pinned.authorId), preview: previewOf(pinned), type: pinned.type },
    };
  });
