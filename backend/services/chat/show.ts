import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Chat, ChatMessage, Member, World } from "../../world/world";
import { findMember, personOf } from "../users/people";
import { answersForShop, blocks, messagesFor } from "./access";
import { unreadIn } from "./thread/room";
import { readsOf, showThreadMessage } from "./thread/show";

const ONLINE_MS = 2 * 60_000;

const isoIfAny = (time: number | undefined) => (time ? iso(time) : undefined);

export const shownMembers = ({ members }: Chat, viewer: Member) => members.filter((id) => id !== viewer.id);

/** Members who hide their online status don't see that of others. */
export function presenceOf(world: World, id: string, viewer: Member) {
  const member = findMember(world, id);
  const hidden = [member, viewer].some((one) => one?.privacy.showOnlineStatus === false) || blocks(member, viewer);
  const seenAt = (!hidden && member?.seenAt) || 0;
  return { userId: id, isOnline: seenAt > Date.now() - ONLINE_MS, lastSeen: isoIfAny(seenAt) ?? null };
}

export function showMessage(world: World, one: ChatMessage, chat: Chat, viewer: Member, url: string) {
  const [read] = readsOf(world, chat, one, viewer.id);
  return {
    ...showThreadMessage(world, one, chat, viewer.id, url),
    readAt: chat.members.length === 2 ? isoIfAny(read?.seenAt) : undefined,
    ...(one.share && !one.deletedAt && { share: { v: 1, ...one.share }, shareTitle: one.shareTitle }),
    ...(one.noteFor && {
      noteFor: one.noteFor,
      shareKind: chat.messages.find((other) => other.id === one.noteFor)?.share?.kind,
    }),
  };
}

function shopFields(world: World, chat: Chat, viewer: Member, url: string) {
  const shop = world.shops.find(({ id }) => id === chat.shopId);
  if (!shop) return {};
  return {
    boothId: shop.id,
    boothSnapshot: { id: shop.id, businessName: shop.name, avatar: pictureUrl(shop.sign, url) },
    viewerSide: answersForShop(chat, viewer.id) ? "shop" : "customer",
  };
}

export function showChat(world: World, one: Chat, viewer: Member, url: string) {
  const messages = messagesFor(one, viewer.id);
  const last = messages.at(-1);
  const [other = viewer.id] = shownMembers(one, viewer);
  const lastAt = last?.createdAt ?? one.createdAt;
  return {
    id: one.id,
    isGroup: one.members.length > 2,
    subject: one.subject ?? null,
    participants: one.members.map((id) => personOf(world, id, url)),
    ...shopFields(world, one, viewer, url),
    isMuted: one.mutedBy.includes(viewer.id),
    unreadCount: unreadIn({ ...one, messages }, viewer.id),
    presence: one.members.length > 2 || one.shopId ? null : presenceOf(world, other, viewer),
    lastMessage: last && showMessage(world, last, one, viewer, url),
    lastMessageAt: lastAt,
    updatedAt: iso(lastAt),
  };
}
