import type { Picture } from "../common";

export type Poll = {
  question: string;
  options: { id: string; text: string }[];
  multi: boolean;
  /** The options that each voter has picked, by member id. */
  ballots: Record<string, string[]>;
  closesAt?: number;
  closedAt?: number;
};

export type ChatMessage = {
  id: string;
  authorId: string;
  type: string;
  words: string;
  replyTo?: string;
  /** The item of a "share" message, whose `words` are its link. */
  share?: { kind: string; id: string; ownerId?: string; grant?: string };
  shareTitle?: string;
  /** The sender's name for one share: a repeat of it writes no second message. */
  clientShareId?: string;
  /** On a note: the share message that it came with. */
  noteFor?: string;
  reactions: Record<string, { emoji: string; reactedAt: number }>;
  voice?: { url: string; durationMs: number; waveform: number[] };
  poll?: Poll;
  removedByModerator?: boolean;
  editedAt?: number;
  deletedAt?: number;
  createdAt: number;
};

/** What a conversation and a club's chat group have in common. */
export type MessageThread = {
  id: string;
  /** Oldest first, no two with the same time. */
  messages: ChatMessage[];
  /** `readAt` is the time of the newest message read, `seenAt` when that was. Whoever is missing has read nothing. */
  readUpTo: { memberId: string; readAt: number; seenAt?: number }[];
  /** Oldest first. */
  pins?: { messageId: string; pinnedBy: string; pinnedAt: number }[];
  /** Whom each member has muted here, by member id. */
  mutedMembers?: Record<string, string[]>;
  typing?: { memberId: string; startedAt: number }[];
  createdAt: number;
};

/** A conversation between members. */
export type Chat = MessageThread & {
  members: string[];
  /** The title of a group. */
  subject?: string;
  /** In a conversation with a shop, the first member is the customer and the others answer for the shop. */
  shopId?: string;
  mutedBy: string[];
  /** Who has deleted the chat for themselves, and up to which message time. */
  closes?: { memberId: string; clearedAt: number }[];
};

export type ClubChat = MessageThread & {
  clubId: string;
  name: string;
  icon: string;
  /** The club's announcements. */
  pinned?: boolean;
  adminOnly: boolean;
  /** By member id. Whoever is missing follows their level for all club chats. */
  levels: Record<string, "all" | "mentions" | "off">;
};

/** A customer's thread with a shop. */
export type ShopChat = {
  id: string;
  shopId: string;
  customerId: string;
  /** What the customer asks about. */
  listingTitle?: string;
  /** Oldest first. */
  messages: { id: string; authorId: string; asShop: boolean; words: string; createdAt: number }[];
  reads: { memberId: string; readAt: number }[];
  createdAt: number;
};

export type Sticker = { id: string; ownerId: string; picture: Picture };

/** A page of the web that was linked to, or of the demo's invented one. Its id is its address. */
export type WebPage = { id: string; title: string; description: string; siteName: string; picture?: Picture };

export type ChatRecords = {
  chats: Chat[];
  clubChats: ClubChat[];
  shopChats: ShopChat[];
  /** Newest first. */
  stickers: Sticker[];
  /** The id is the member's. */
  chatThemes: { id: string; wallpaper: string; bubble: string }[];
  webPages: WebPage[];
};
