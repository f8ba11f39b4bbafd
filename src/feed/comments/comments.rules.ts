import { memberFromFlat } from "@/levels/badges.rules";
import { isRecord, type Raw, record, text, withTexts } from "@/lib/read";
import { type Person, type ReportTarget, snippetOf, withLike } from "../feed.rules";
import { likeFailure } from "../likes/likes.rules";

export const COMMENT_MAX_LENGTH = 1000;
export const COMMENT_MAX_PER_MINUTE = 8;
export const COMMENT_ERRORS = {
  empty: "A comment needs some text",
  tooLong: `A comment can be at most ${COMMENT_MAX_LENGTH} characters`,
  rateLimited: "Slow down: too many comments in a minute",
} as const;
export const COMMENT_LIKE_KIND = "comment";
export const COMMENT_LIKE_BATCH_MAX = 50;

export type Comment = {
  id: string;
  userId?: string | null;
  content?: string;
  createdAt?: string;
  isEdited?: boolean;
  author?: Person | null;
  replies?: Comment[];
};

export type CommentLikeState = { likes: number; liked: boolean };

/**
 * The state of a comment whose likes haven't loaded.
 * @public
 */
export const NO_COMMENT_LIKE: CommentLikeState = Object.freeze({ likes: 0, liked: false });

/** The failure's message, if it is one of the comment rules' own; else the fallback. */
export function commentErrorText(error: unknown, fallback: string) {
  const { message, error: inner } = error instanceof Error ? { message: error.message, error: "" } : record(error);
  const words = [error, message, inner].find((part) => typeof part === "string") ?? "";
  return Object.values(COMMENT_ERRORS).find((rule) => String(words).includes(rule)) ?? fallback;
}

export function commentProblem(content: string | null | undefined) {
  const length = content?.trim().length ?? 0;
  if (!length) return COMMENT_ERRORS.empty;
  return length > COMMENT_MAX_LENGTH ? COMMENT_ERRORS.tooLong : null;
}

/** A comment's author, completed from the row's prefixed fields. Closed accounts get no badges. */
export function commentAuthor(row: unknown): Person & Raw {
  const raw = record(row);
  const { author } = record(raw.data);
  const person: Raw = withTexts(isRecord(author) ? author : raw.author);
  const flat = memberFromFlat(raw, "user");

  if ((person.memberType ?? null) === null && text(flat.memberType)) person.userMemberType = flat.memberType;
  if (person.accountGone) return person;
  if (typeof flat.isVerifiedEmployee !== "boolean") delete flat.isVerifiedEmployee;
  for (const field of ["isVerifiedEmployee", "supporter", "level", "trueLevel", "levelTitle"] as const) {
    if (person[field] === undefined && field in flat) person[field] = flat[field];
  }
  return person;
}

export const commentLikeToggleBody = (contentId: string) => ({
  contentType: COMMENT_LIKE_KIND,
  contentId,
  interactionType: "like",
});

export function commentLikeBatchBodies(commentIds: readonly unknown[], includeUserStatus: boolean) {
  const ids = [...new Set(commentIds)].filter((id) => typeof id === "string" && id !== "") as string[];
  return Array.from({ length: Math.ceil(ids.length / COMMENT_LIKE_BATCH_MAX) }, (_, slice) => ({
    contentItems: ids
      .slice(slice * COMMENT_LIKE_BATCH_MAX, (slice + 1) * COMMENT_LIKE_BATCH_MAX)
      .map((contentId) => ({ contentType: COMMENT_LIKE_KIND, contentId })),
    includeUserStatus,
  }));
}

/** Reads likes by comment id. The response's keys are "comment:ID" or the id alone; other content is ignored. */
export function parseCommentLikeBatch(data: unknown) {
  const states = new Map<string, CommentLikeState>();
  const prefix = `${COMMENT_LIKE_KIND}:`;
  for (const [key, value] of Object.entries(record(data))) {
    const id = key.startsWith(prefix) ? key.slice(prefix.length) : key;
    const isOther = id === key && key.includes(":");
    if (!id || isOther || !isRecord(value) || record(value).error) continue;
    const { stats, userStatus } = record(value);
    const likes = Math.floor(Number(record(stats).likes));
    states.set(id, {
      likes: Number.isFinite(likes) && likes > 0 ? likes : 0,
      liked: record(userStatus).liked === true,
    });
  }
  return states;
}

/** @public */
export const withCommentLike: (state: CommentLikeState, liked: boolean) => CommentLikeState = withLike;

type Tree = { id?: unknown; replies?: readonly Tree[] | null };

/** The ids of all comments, each before those of its replies. */
export function commentIdsOf(comments: readonly (Tree | null | undefined)[] | null | undefined): string[] {
  const ids = (comments ?? []).flatMap((comment) => (comment ? [comment.id, ...commentIdsOf(comment.replies)] : []));
  return [...new Set(ids)].filter((id) => typeof id === "string" && id !== "") as string[];
}

export const unreadCommentIds = (ids: readonly string[], requested: ReadonlySet<string>) =>
  ids.filter((id) => !requested.has(id));

export const commentLikeError = likeFailure;

type Written = { userId?: string | null; authorId?: string; author?: Person | null };

export const commentAuthorId = ({ userId, authorId, author }: Written) =>
  String(userId || authorId || author?.id || "") || undefined;

/** What stays in the input when `sent` has arrived: the text written meanwhile. */
export function withoutSent(typed: string, sent: string) {
  const text = typed.trimStart();
  return text.startsWith(sent) ? text.slice(sent.length).trimStart() : typed;
}

/** Removes posts and comments by blocked members, together with their replies. */
export function withoutBlockedAuthors<T extends Written & { replies?: T[] }>(
  comments: T[],
  blocked: ReadonlySet<string>,
) {
  if (!blocked.size) return comments;
  return comments
    .filter((comment) => !blocked.has(commentAuthorId(comment) ?? ""))
    .map(
      (comment): T =>
        comment.replies ? { ...comment, replies: withoutBlockedAuthors(comment.replies, blocked) } : comment,
    );
}

type Context = { viewerId?: string | null; contextUrl?: string | null };

/** The data for reporting a comment; undefined for the viewer's own. */
export function commentReportTarget(comment: Comment, { viewerId, contextUrl }: Context): ReportTarget | undefined {
  const contentOwnerId = commentAuthorId(comment);
  if (!comment.id || (viewerId && viewerId === contentOwnerId)) return undefined;
  const { displayName, username, accountGone } = comment.author ?? {};
  return {
    contentType: COMMENT_LIKE_KIND,
    contentId: String(comment.id),
    contentOwnerId,
    contentOwnerName: accountGone ? undefined : displayName || username || undefined,
    snippet: snippetOf(comment.content ?? ""),
    ...(contextUrl?.startsWith("/") && { contextUrl }),
  };
}
