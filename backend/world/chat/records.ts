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
  /** The sending app's id for one share, so that a repeated request creates no second message. */
  clientShareId?: string;
  /** On a note: the id of the share message that it was sent with. */
  noteFor?: string;
  reactions: Record<string, { emoji: string; reactedAt: number }>;
  voice?: { url: string; durationMs: number; waveform: number[] };
  poll?: Poll;
  removedByModerator?: boolean;
  editedAt?: number;
  deletedAt?: number;
  createdAt: number;
};

/** The fields that a conversation and a club's chat group share. */
export type MessageThread = {
  id: string;
  /** Oldest first. No two messages have the same time. */
  messages: ChatMessage[];
  /**
   * `readAt` is the time of the newest message that was read, `seenAt` the time when it was read. Members who haven't
   * read anything are missing.
   */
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
  /** A group's title. */
  subject?: string;
  /** In a conversation with a shop, the first member is the customer and the others answer for the shop. */
  shopId?: string;
  mutedBy: string[];
  /** Members who deleted the chat for themselves, and up to which message. */
  closes?: { memberId: string; clearedAt: number }[];
};

export type ClubChat = MessageThread & {
  clubId: string;
  name: string;
  icon: string;
  /** True for the group with the club's announcements. */
  pinned?: boolean;
  adminOnly: boolean;
  /** By member id. Members who are missing use their level for all club chats. */
  levels: Record<string, "all" | "mentions" | "off">;
};

/** A customer's thread with a shop. */
export type ShopChat = {
  id: string;
  shopId: string;
  customerId: string;
  /** The listing that the customer asks about. */
  listingTitle?: string;
  /** Oldest first. */
  messages: { id: string; authorId: string; asShop: boolean; words: string; createdAt: number }[];
  reads: { memberId: string; readAt: number }[];
  createdAt: number;
};

export type Sticker = { id: string; ownerId: string; picture: Picture };

/** The stored preview of a web page. Its id is the page's address. */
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
