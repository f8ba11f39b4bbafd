import type { FeedItem } from "@/feed/feed.rules";
import { isRecord, number, type Raw, record, text, texts } from "@/lib/read";
import type { ClubPost } from "../posts/clubPosts.rules";

/** Club posts have no title, so the card shows "Club Update". */
export function asFeedItem(post: ClubPost, clubId: string): FeedItem {
  const authorId = text(post.authorId);
  const likes = number(post.likeCount);
  const comments = number(post.commentCount);
  return {
    id: post.id,
    contentType: "club_post",
    content: text(post.content),
    author:
      authorId || isRecord(post.author) ? { ...record(post.author), ...(authorId && { id: authorId }) } : undefined,
    images: texts(post.images),
    createdAt: text(post.createdAt) || undefined,
    likeCount: likes,
    commentCount: comments,
    liked: post.liked,
    clubId,
  };
}

/** The response to an edit may lack the author, and doesn't contain the viewer's like. */
export const withEdit = (post: ClubPost, saved: Raw): ClubPost => ({
  ...post,
  ...saved,
  author: saved.author ?? post.author,
  liked: post.liked,
});
