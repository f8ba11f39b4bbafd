import { iso } from "../../answers";
import type { Chat, ChatMessage, Member, World } from "../../world/world";
import { findMember, personOf } from "../users/people";
import { blocks } from "./access";

const ONLINE_MS = 2 * 60_000;

const isoIfAny = (time: number | undefined) => (time ? iso(time) : undefined);

export const shownMembers = ({ members }: Chat, viewer: Member) => members.filter((id) => id !== viewer.id);

/** Who hides when they are here doesn't see when others are. */
export function presenceOf(world: World, id: string, viewer: Member) {
  const member = findMember(world, id);
  const hidden = [member, viewer].some((one) => one?.privacy.showOnlineStatus === false) || blocks(member, viewer);
  const seenAt = hidden ? 0 : Number(member?.kept.seenAt) || 0;
  return { userId: id, isOnline: seenAt > Date.now() - ONLINE_MS, lastSeen: isoIfAny(seenAt) ?? null };
}

export function showMessage(world: World, one: ChatMessage, { id, messages, readUpTo }: Chat): object {
  const quoted = messages.find((other) => other.id === one.replyTo);
  const author = findMember(world, one.authorId);
  return {
    id: one.id,
    conversationId: id,
    senderUserId: one.authorId,
    senderUsername: author?.username,
    content: one.deletedAt ? "" : one.words,
    type: one.type,
    timestamp: one.createdAt,
    timestampISO: iso(one.createdAt),
    readBy: [one.authorId, ...readUpTo.filter(({ readAt }) => readAt >= one.createdAt).map((read) => read.memberId)],
    reactions: Object.fromEntries(
      Object.entries(one.reactions).map(([who, { emoji, reactedAt }]) => [who, { emoji, at: reactedAt }]),
    ),
    replyTo: quoted && {
      id: quoted.id,
      senderUserId: quoted.authorId,
      senderName: findMember(world, quoted.authorId)?.name,
      content: quoted.deletedAt ? "" : quoted.words,
      type: quoted.type,
      deleted: !!quoted.deletedAt,
    },
    ...(one.share && !one.deletedAt && { share: { v: 1, ...one.share }, shareTitle: one.shareTitle }),
    ...(one.noteFor && {
      noteFor: one.noteFor,
      shareKind: messages.find((other) => other.id === one.noteFor)?.share?.kind,
    }),
    editedAt: isoIfAny(one.editedAt),
    ...(one.deletedAt && { deleted: true, deletedAt: iso(one.deletedAt) }),
  };
}

export function showChat(world: World, one: Chat, viewer: Member, url: string) {
  const last = one.messages.at(-1);
  const readAt = one.readUpTo.find(({ memberId }) => memberId === viewer.id)?.readAt ?? 0;
  const [other = viewer.id] = shownMembers(one, viewer);
  const lastAt = last?.createdAt ?? one.createdAt;
  return {
    id: one.id,
    isGroup: one.members.length > 2,
    subject: one.subject ?? null,
    participants: one.members.map((id) => personOf(world, id, url)),
    isMuted: one.mutedBy.includes(viewer.id),
    unreadCount: one.messages.filter(({ authorId, createdAt }) => authorId !== viewer.id && createdAt > readAt).length,
    presence: one.members.length > 2 ? null : presenceOf(world, other, viewer),
    lastMessage: last && showMessage(world, last, one),
    lastMessageAt: lastAt,
    updatedAt: iso(lastAt),
  };
}
