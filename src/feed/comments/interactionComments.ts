import { addComment, type Comment, deleteComment, editComment, fetchComments } from "@/services/users/interactions";
import type { CommentStore, ThreadComment } from "../feed.rules";

/** Flattens a comment with its replies into a list. */
export const toThread = ({ id, userId, content, createdAt, isEdited, author, replies }: Comment): ThreadComment[] => [
  { id, authorId: userId, content, createdAt: createdAt || new Date().toISOString(), isEdited, author },
  ...replies.flatMap(toThread),
];

const sent = (comment: Comment) => (comment.id ? toThread(comment)[0] : null);

/** A comment store for the interactions service. `prepare` validates a text, and may throw. */
export const interactionComments = (
  contentType: string,
  contentId: string,
  prepare = (typed: string) => typed,
): CommentStore => ({
  load: async () => (await fetchComments(contentType, contentId)).flatMap(toThread),
  create: async (typed, signal) => sent(await addComment(contentType, contentId, prepare(typed), signal)),
  edit: async (id, typed, signal) => sent(await editComment(id, prepare(typed), signal)),
  remove: deleteComment,
});
