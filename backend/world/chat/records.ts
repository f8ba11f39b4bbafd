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
  editedAt?: number;
  deletedAt?: number;
  createdAt: number;
};

/** A conversation between members. Whoever is missing in `readUpTo` has read none of it. */
export type Chat = {
  id: string;
  members: string[];
  /** The title of a group. */
  subject?: string;
  mutedBy: string[];
  readUpTo: { memberId: string; readAt: number }[];
  messages: ChatMessage[];
  createdAt: number;
};

export type ChatRecords = {
  chats: Chat[];
};
