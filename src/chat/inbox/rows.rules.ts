import { type ClubChatsEntry, unreadLabel } from "@/clubs/chat/summary.rules";
import { filled, numeric, type Raw, record } from "@/lib/read";
import { clubInboxLine } from "../conversation.rules";

export const NO_MESSAGES = "No messages yet";

/** The other member of a one-to-one conversation; undefined for groups and for chats with a shop. */
export function otherInOneToOne(conversation: Raw & { participants: { userId: string }[] }, me: string) {
  const { isGroup, boothSnapshot, participants } = conversation;
  if (isGroup || record(boothSnapshot).businessName || participants.length !== 2) return undefined;
  return participants.find(({ userId }) => userId !== me)?.userId;
}

function isoOf(value: unknown) {
  const date = new Date(numeric(value) ?? 0);
  return date.getTime() > 0 ? date.toISOString() : null;
}

export function lastAt({ lastMessage, updatedAt }: Raw) {
  const { timestampISO, timestamp } = record(lastMessage);
  return filled(timestampISO) ?? isoOf(timestamp) ?? isoOf(updatedAt) ?? filled(updatedAt);
}

export type ClubRow = {
  id: string;
  name: string;
  image: string | null;
  official: boolean;
  line: string;
  at: string | null;
  unreadTotal: number;
  unread: string | null;
};

export function clubChatsRow({ club, groups, unreadTotal, unreadCapped }: ClubChatsEntry, me: string): ClubRow {
  const { text, at } = clubInboxLine(groups, me);
  const { id, name, image, official } = club;
  const unread = unreadTotal > 0 ? unreadLabel(unreadTotal, unreadCapped) : null;
  return { id, name, image, official, line: text || NO_MESSAGES, at, unreadTotal, unread };
}

function roleLine(role: string) {
  if (role === "owner") return "Owner";
  return role === "admin" || role === "moderator" ? "Admin" : "Member";
}

/** Replaces a club's chat row while its chats can't be loaded. */
export const membershipRow = ({ clubId, role, club }: { clubId: string; role: string; club: Raw }): ClubRow => ({
  id: clubId,
  name: filled(club.name) ?? "Club",
  image: filled(club.coverImage),
  official: club.official === true,
  line: roleLine(role),
  at: null,
  unreadTotal: 0,
  unread: null,
});
