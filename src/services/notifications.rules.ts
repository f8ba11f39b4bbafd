import { countOf, numeric, type Raw } from "@/lib/read";

/** As the service sent it. The actor's badges are top-level fields: `actorLevel` and so on. */
export type NotificationRecord = Raw & {
  notificationId: string;
  type?: string | null;
  isRead?: boolean;
  title?: string | null;
  message?: string | null;
  actionUrl?: string | null;
  actorAvatar?: string | null;
  actorUsername?: string | null;
};

export const unreadOf = (value: unknown) => countOf(numeric(value));

/** The text of a badge for a count; null when there is nothing unread. */
export function countLabel(count: unknown, cap = 9) {
  const unread = unreadOf(count);
  if (!unread) return null;
  return unread > cap ? `${cap}+` : String(unread);
}

export const bellA11yLabel = (count: unknown) =>
  unreadOf(count) ? `Notifications, ${unreadOf(count)} unread` : "Notifications";

export const chatUnreadTotal = (
  conversations: readonly { id: string; unreadCount?: unknown }[],
  clubTotal: unknown,
  hidden?: ReadonlySet<string>,
) =>
  conversations.reduce((sum, { id, unreadCount }) => sum + (hidden?.has(id) ? 0 : unreadOf(unreadCount)), 0) +
  unreadOf(clubTotal);

export const mayRefresh = (lastAt: number, now: number, gapMs: number, force = false) =>
  force || lastAt <= 0 || now - lastAt >= gapMs;
