// All of a member's club chats and their unread counts.
import { filled, list, type Raw, record, text } from "@/lib/read";
import { wholeCount } from "../clubs.rules";
import { type ClubChatGroup, normalizeGroup } from "./groups.rules";

export type ClubChatsEntry = NonNullable<ReturnType<typeof normalizeEntry>>;
export type ClubChatsSummary = { clubs: ClubChatsEntry[]; unreadTotal: number; truncated: boolean };

/** Until when this device has read each group, by group id. */
export type ReadMarks = Record<string, string>;

function normalizeEntry(row: Raw) {
  const club = record(row.club);
  if (!filled(club.id)) return null;
  return {
    club: {
      id: text(club.id),
      name: filled(club.name) ?? "Club",
      image: filled(club.image),
      role: filled(club.role) ?? "member",
      memberCount: wholeCount(club.memberCount),
      canManage: club.canManage === true,
      official: club.official === true,
    },
    groups: list(row.groups, normalizeGroup),
    unreadTotal: wholeCount(row.unreadTotal),
    unreadCapped: row.unreadCapped === true,
    lastActivityAt: filled(row.lastActivityAt),
  };
}

const totalOf = (entries: ClubChatsEntry[]) => entries.reduce((sum, { unreadTotal }) => sum + unreadTotal, 0);

export function normalizeClubChats(body: Raw): ClubChatsSummary {
  const clubs = list(body.clubs, normalizeEntry);
  const unreadTotal = typeof body.unreadTotal === "number" ? wholeCount(body.unreadTotal) : totalOf(clubs);
  return { clubs, unreadTotal, truncated: body.truncated === true };
}

function isCleared({ id, lastMessageAt, unreadCount, unreadCapped }: ClubChatGroup, marks: ReadMarks) {
  return (unreadCount > 0 || unreadCapped) && lastMessageAt !== null && lastMessageAt <= text(marks[id]);
}

function withLocalReads(entry: ClubChatsEntry, marks: ReadMarks): ClubChatsEntry {
  if (!entry.groups.some((group) => isCleared(group, marks))) return entry;
  const groups = entry.groups.map((group) =>
    isCleared(group, marks) ? { ...group, unreadCount: 0, unreadCapped: false } : group,
  );
  const unreadTotal = groups.reduce((sum, { unreadCount }) => sum + unreadCount, 0);
  return { ...entry, groups, unreadTotal, unreadCapped: groups.some(({ unreadCapped }) => unreadCapped) };
}

/** Returns the given summary itself when no mark changes it. */
export function applyLocalReads(summary: ClubChatsSummary, marks: ReadMarks): ClubChatsSummary {
  const clubs = summary.clubs.map((entry) => withLocalReads(entry, marks));
  if (clubs.every((entry, index) => entry === summary.clubs[index])) return summary;
  return { ...summary, clubs, unreadTotal: totalOf(clubs) };
}

export function unreadLabel(count: unknown, capped = false) {
  const unread = wholeCount(count);
  if (capped || unread > 99) return "99+";
  return unread > 0 ? String(unread) : null;
}

export function clubUnreadLabel(summary: ClubChatsSummary | null, clubId: string) {
  const entry = summary?.clubs.find(({ club }) => club.id === clubId);
  return entry ? unreadLabel(entry.unreadTotal, entry.unreadCapped) : null;
}
