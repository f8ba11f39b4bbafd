import { type ForumPost, nameOf, type Person, type ReportTarget } from "../feed.rules";

const pageOf = (threadId: string) => `/community/forums/posts/${threadId}`;

const ownerOf = (author: Person | null | undefined, authorId = author?.id) => ({
  contentOwnerId: authorId,
  contentOwnerName: nameOf(author),
});

export const threadReport = ({ id, author, authorId, content, title }: ForumPost): ReportTarget => ({
  contentType: "forum_post",
  contentId: id,
  ...ownerOf(author, authorId || author?.id),
  snippet: content || title,
  contextUrl: pageOf(id),
});

type Reply = { id: string; author?: Person | null; content?: string };

export const replyReport = ({ id, author, content }: Reply, threadId: string): ReportTarget => ({
  contentType: "comment",
  contentId: id,
  ...ownerOf(author),
  snippet: content,
  contextUrl: pageOf(threadId),
});
