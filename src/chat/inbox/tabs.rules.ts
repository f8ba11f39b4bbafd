import { numeric } from "@/lib/read";
import type { ShopChatEntry } from "../shopChats.rules";

export const INBOX_TABS = { chats: "Chats", clubs: "Clubs", inquiries: "Inquiries" };

export type InboxTab = keyof typeof INBOX_TABS;

export function availableInboxTabs(clubRows: number, shopRows: number) {
  const tabs: InboxTab[] = ["chats"];
  if (clubRows > 0) tabs.push("clubs");
  if (shopRows > 0) tabs.push("inquiries");
  return tabs;
}

export const shownInboxTab = (tabs: readonly InboxTab[], wanted: InboxTab) =>
  tabs.includes(wanted) ? wanted : "chats";

export const shopHasUnread = ({ groups, chatReads }: ShopChatEntry, me: string | null | undefined) =>
  groups.some(
    ({ id, lastMessageAt, lastMessageUserId }) =>
      !(me && lastMessageUserId === me) && (lastMessageAt ?? "") > (chatReads[id] ?? ""),
  );

const sum = (counts: readonly unknown[]) =>
  counts.reduce<number>((total, count) => total + Math.max(0, numeric(count) ?? 0), 0);

type Inbox = {
  conversations: readonly { id: string; unreadCount?: unknown }[];
  clubUnreadTotals: readonly unknown[];
  shops: readonly ShopChatEntry[];
  myUserId: string | null | undefined;
};

/** Unread messages for chats and clubs; for inquiries, the number of shops with unread messages. */
export const inboxUnreadByTab = (inbox: Inbox): Record<InboxTab, number> => ({
  chats: sum(inbox.conversations.map(({ unreadCount }) => unreadCount)),
  clubs: sum(inbox.clubUnreadTotals),
  inquiries: inbox.shops.filter((shop) => shopHasUnread(shop, inbox.myUserId)).length,
});

export function tabBadge(count: number) {
  if (count > 99) return "99+";
  return count > 0 ? String(Math.floor(count)) : null;
}

export const tabA11yLabel = (label: string, count: number) => (count > 0 ? `${label}, ${count} unread` : label);
