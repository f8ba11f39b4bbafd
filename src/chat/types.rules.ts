// The records that direct chats, club chats and their sheets share.
import type { BadgeFields } from "@/levels/badges.rules";
import type { MessageShare } from "@/sharing/shareRefs.rules";

/** One reaction per person, by user id. */
export type Reactions = Record<string, { emoji: string; at?: number | string }>;

/**
 * One message of a direct or club thread. The quote, the recording and the poll are kept as the service sent them: read
 * them with `replyOf`, `voiceOf` and `pollOf`.
 */
export type ChatMessage = BadgeFields & {
  /** Begins with "local-" until the service has accepted the message. */
  id: string;
  conversationId?: string;
  senderUserId?: string;
  senderUsername?: string;
  /** The text, or the URL of a photo, a sticker or a shared item. */
  content: string;
  /** "text" (also when absent), "image", "sticker", "voice", "poll" or "share". */
  type?: string;
  timestamp?: number | string;
  timestampISO?: string;
  /** The paging cursor of club chats. */
  createdAt?: string;
  /** "pending" or "failed" while the message is only on this device. */
  status?: string;
  readBy?: string[];
  /** How many people have read the message, since `readBy` can be truncated. */
  readByCount?: number;
  readAt?: number | string;
  reactions?: Reactions;
  replyTo?: object | null;
  share?: MessageShare | null;
  voice?: object;
  poll?: object;
  editedAt?: number | string;
  deleted?: boolean;
  deletedAt?: string;
  removedByModerator?: boolean;
  pinned?: boolean;
  /** The id of the shared item's message that this note was sent with. */
  noteFor?: string;
  // Club messages also carry their group and their author.
  groupId?: string;
  clubId?: string;
  userId?: string;
  username?: string;
  displayName?: string;
  avatar?: string | null;
};

export type ChatPerson = {
  userId: string;
  username?: string | null;
  displayName?: string | null;
  avatar?: string | null;
};

/** A conversation with a shop. The customer sees the shop's name instead of its staff's. */
export type ShopContext = { name: string | null; viewerIsShop: boolean };

/** The receipt of the viewer's newest message. */
export type ChatReceipt = {
  messageId: string;
  kind: "sending" | "failed" | "delivered" | "read" | "seen";
  text: string;
  at?: number | null;
  count?: number;
  names?: string[];
  /** How many of the `count` readers have no known name. */
  more?: number;
};

export type ReplySnapshot = {
  id: string;
  senderId: string;
  senderName: string | null;
  type: "text" | "image" | "sticker" | "share";
  preview: string;
  imageUrl?: string;
  shareUrl?: string;
  removed?: true;
  at: number;
};

/** What determines the actions of one message. */
export type MessageFacts = {
  share?: boolean;
  canEdit?: boolean;
  canReply?: boolean;
  canReact?: boolean;
  /** Whether the viewer may remove other people's messages. */
  canDelete?: boolean;
  canPin?: boolean;
  pinned?: boolean;
  canMute?: boolean;
  muted?: boolean;
  deleted?: boolean;
  reacted?: boolean;
  canDeleteOwn?: boolean;
};

/** A message's frame in window coordinates. */
export type Anchor = { x: number; y: number; width: number; height: number };

export type VoiceFile = { uri: string; size: number };
export type VoiceMeta = { durationMs: number; waveform: number[] };
export type VoiceNote = VoiceMeta & { url: string };

export type PollDraft = { question: string; options: string[]; multi: boolean; closesAt?: number | null };
export type ChatPoll = {
  question: string;
  options: { id: string; text: string; votes: number }[];
  multi: boolean;
  closesAt: number | null;
  closedAt: number | null;
  closed: boolean;
  totalVoters: number;
  createdBy: string | null;
  myVotes?: string[];
};

type PageCard = { url: string; title: string; description: string; siteName: string; image: string | null };
export type LinkPreview =
  | { kind: "share"; url: string; ref: { kind: string; id: string } }
  | (PageCard & { kind: "club"; club: { id: string; memberCount: number } })
  | (PageCard & { kind: "external" });

export type ChatTheme = { wallpaper: string; bubble: string };
export type Wallpaper = { from: string; to: string; ink: string };
export type BubbleColors = { bg: string; text: string };
export type ThemeLook = { wallpaper: Wallpaper | null; bubble: BubbleColors | null };
/** `bubble` colours the viewer's own bubbles, `ink` the text that is drawn directly on the wallpaper. */
export type RowTheme = { bubble: BubbleColors | null; ink: string | null };

export type RowPro = {
  onVote: (message: ChatMessage, optionIds: string[]) => Promise<ChatPoll | null>;
  onClosePoll: (message: ChatMessage) => void;
};

/** A row of the chat actions sheet. */
export type ChatTool<Icon = string> = { key: string; label: string; icon: Icon; onPress: () => void };
