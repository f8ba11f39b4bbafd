import { filled, oneOf, type Raw, text } from "@/lib/read";
import { oneLine } from "@/lib/text";
import { wholeCount } from "../clubs.rules";

/** Counted in code points. */
export const GROUP_NAME_MAX = 40;

export const GROUP_ICON_NAMES = {
  Megaphone: "megaphone",
  Hash: "chatbubbles",
  Users: "people",
  Camera: "camera",
  Wrench: "construct",
  Map: "map",
} as const;

export const NOTIFY_CHOICES = ["all", "mentions", "off", "default"] as const;
export type NotifyChoice = (typeof NOTIFY_CHOICES)[number];

export type ClubChatGroup = NonNullable<ReturnType<typeof normalizeGroup>>;

export function choiceOf({ notify, muted }: Raw): NotifyChoice | null {
  const byMute = muted ? "off" : "default";
  return oneOf(NOTIFY_CHOICES, notify) ?? (typeof muted === "boolean" ? byMute : null);
}

export function normalizeGroup(row: Raw) {
  if (!filled(row.id)) return null;
  return {
    id: text(row.id),
    name: filled(row.name) ?? "Group",
    description: text(row.description),
    icon: filled(row.icon) ?? "Hash",
    /** A pinned group is an announcements group. */
    pinned: row.pinned === true,
    adminOnly: row.adminOnly === true,
    canPost: typeof row.canPost === "boolean" ? row.canPost : row.adminOnly !== true,
    lastMessagePreview: filled(row.lastMessagePreview),
    lastMessageAt: filled(row.lastMessageAt),
    lastSenderId: filled(row.lastSenderId),
    lastSenderName: filled(row.lastSenderName),
    unreadCount: wholeCount(row.unreadCount),
    unreadCapped: row.unreadCapped === true,
    muted: row.muted === true,
    notify: choiceOf(row) ?? "default",
  };
}

type LastMessage = Pick<ClubChatGroup, "lastMessagePreview" | "lastMessageAt" | "lastSenderId" | "lastSenderName">;

export function groupPreviewLine(group: LastMessage, me?: string | null) {
  const preview = oneLine(group.lastMessagePreview);
  if (!preview) return group.lastMessageAt ? "Tap to see messages" : "No messages yet";
  if (me && me === group.lastSenderId) return `You: ${preview}`;
  return group.lastSenderName ? `~${group.lastSenderName}: ${preview}` : preview;
}

export const splitGroups = <T extends { pinned: boolean }>(groups: readonly T[]) => ({
  announcements: groups.filter(({ pinned }) => pinned),
  others: groups.filter(({ pinned }) => !pinned),
});

export const groupIcon = (name: unknown, announcements = false) =>
  Object.entries(GROUP_ICON_NAMES).find(([key]) => key === name)?.[1] ?? (announcements ? "megaphone" : "chatbubbles");

export const nameLength = (name: string) => [...name].length;

type CheckedName = { value: string; error?: undefined } | { value?: undefined; error: string };

export function validateGroupName(name: unknown): CheckedName {
  const value = oneLine(name);
  if (!value) return { error: "Give the group a name." };
  return nameLength(value) > GROUP_NAME_MAX
    ? { error: `Keep it to ${GROUP_NAME_MAX} characters or fewer.` }
    : { value };
}
