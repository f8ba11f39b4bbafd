import { goneAuthorName } from "@/identity/standing.rules";
import type { BadgeFields } from "@/levels/badges.rules";
import { type Raw, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";

// The records that the feed, posts, comments and forums share. They come from the services as they are: what is
// optional here may be missing or odd, and is read as such.

/** Whoever wrote or liked something. */
export type Person = BadgeFields & {
  id?: string;
  username?: string | null;
  displayName?: string | null;
  name?: string | null;
  avatar?: string | null;
  verified?: boolean;
};

export function nameOf(person: unknown) {
  const { displayName, name, username } = record(person);
  return [displayName, name, username].map((one) => text(one).trim()).find(Boolean);
}

/** What somebody is called wherever they wrote, liked or posted something. */
export const personName = (person: unknown, nameless = "Member") =>
  goneAuthorName(record(person)) ?? nameOf(person) ?? nameless;

/** One entry of any feed. A missing `contentType` means "build"; each kind carries fields of its own. */
export type FeedItem = Raw & {
  id: string;
  contentType?: string;
  title?: string | null;
  content?: string;
  description?: string;
  images?: unknown[];
  author?: Person;
  createdAt?: string;
  displayDate?: string | null;
  backdatedAnnounce?: boolean;
  liked?: boolean;
  stats?: { likes?: number; comments?: number };
  visibility?: string;
  buildId?: string;
  clubId?: string;
};

export type LikeStats = { likes: number; comments: number; liked: boolean };

/** Where the list of an item's likers is read. */
export type LikerSource =
  | { kind: "interactions"; contentType: string; contentId: string }
  | { kind: "journey"; entryId: string }
  | { kind: "club_post"; postId: string };

export type ThreadComment = {
  id: string;
  /** "" when the source has none. */
  authorId: string;
  content: string;
  createdAt: string;
  isEdited?: boolean;
  author?: Person | null;
};

/** One item's comments, wherever they live. */
export type CommentStore = {
  load: () => Promise<ThreadComment[]>;
  create: (text: string, signal: AbortSignal) => Promise<ThreadComment | null | undefined>;
  remove: (id: string, signal: AbortSignal) => Promise<unknown>;
  edit?: (id: string, text: string, signal: AbortSignal) => Promise<Partial<ThreadComment> | null | undefined>;
};

export type ForumPost = {
  id: string;
  title?: string;
  content?: string;
  /** The topic of a topic thread; a thread about a car has `make` and `model` in its place. */
  categoryId?: string;
  year?: number | string | null;
  make?: string | null;
  model?: string | null;
  images?: string[];
  author?: Person;
  authorId?: string;
  createdAt?: string;
  lastActivityAt?: string;
  commentCount?: number;
  likeCount?: number;
};

export type ReportTarget = {
  contentType: string;
  contentId: string;
  contentOwnerId?: string | null;
  contentOwnerName?: string | null;
  snippet?: string;
  /** A path on the site. */
  contextUrl?: string;
  snapshot?: Raw;
};

/** What moderators read of a reported text. */
export const snippetOf = (words: string) => cutText(words, 500);

/** What the sheet of a post's actions acts on. `Item` is what can be sent in the app. */
export type PostActionsTarget<Item = unknown> = {
  /** "car" for a car of a garage, absent for posts. */
  kind?: "car";
  /** Under which saves and hides are stored. */
  contentType: string;
  contentId: string;
  contentOwnerId?: string;
  contentOwnerName?: string;
  /** Which way the owner edits and deletes it; without one they can't. */
  editKind?: "build" | "journey" | "meet_recap" | "club_post" | null;
  saved?: boolean;
  shareUrl?: string;
  shareTitle?: string;
  sendItem?: Item | null;
  canModerate?: boolean;
};

/** The one way in which a like changes a count. */
export function withLike<T extends { likes: number; liked: boolean }>(state: T, liked: boolean): T {
  if (state.liked === liked) return state;
  return { ...state, liked, likes: Math.max(0, state.likes + (liked ? 1 : -1)) };
}
