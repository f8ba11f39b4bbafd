import { nameOf, type Person, type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { type Raw, record, text } from "@/lib/read";
import { isWebUrl } from "@/lib/trustedUrl";
import { encoded } from "@/lib/url";

export const CLUB_POST_MAX_CONTENT = 5000;
export const CLUB_POST_MAX_IMAGES = 10;

const SNAPSHOT_IMAGES = 10;

/** A club post as the service sends it. */
export type ClubPost = Raw & { id: string; liked: boolean; attendanceVerified?: boolean };

type Post = {
  id?: unknown;
  clubId?: unknown;
  authorId?: unknown;
  author?: unknown;
  title?: unknown;
  content?: unknown;
  images?: unknown;
  createdAt?: unknown;
};

/** What moderators see of a reported club post. Null when the post's club isn't known. */
export function clubPostReportTarget(post: Post | null | undefined): ReportTarget | null {
  const { id, clubId, content, title, createdAt, images } = post ?? {};
  if (!text(id) || !text(clubId)) return null;
  const author: Person = record(post?.author);
  const authorId = text(post?.authorId) || text(author.id) || undefined;
  const authorName = nameOf(author);
  const words = [text(title), text(content)].filter(Boolean).join(" — ");
  const snapshot: Raw = {
    id,
    clubId,
    ...(authorId && { authorId }),
    ...(authorName && { authorName }),
    content: words,
    images: Array.isArray(images) ? images.filter(isWebUrl).slice(0, SNAPSHOT_IMAGES) : [],
    ...(text(createdAt) && { createdAt }),
  };
  return {
    contentType: "club_post",
    contentId: text(id),
    contentOwnerId: authorId,
    contentOwnerName: authorName,
    snippet: snippetOf(words),
    contextUrl: `/post/${encoded(text(id))}`,
    snapshot,
  };
}

export function canSaveClubPost(content: string, images: readonly string[]) {
  const words = content.trim();
  return (
    words.length <= CLUB_POST_MAX_CONTENT &&
    images.length <= CLUB_POST_MAX_IMAGES &&
    (words !== "" || images.length > 0)
  );
}
