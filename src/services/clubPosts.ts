import { track } from "@/identity/analytics/analytics";
import { type Raw, record, text } from "@/lib/read";
import { ClubApiError, clubsRequest } from "./clubs";

const pathOf = (postId: string) => `/posts/${encodeURIComponent(postId)}`;

export type ClubPost = Raw & { id: string; liked: boolean };

/** Null when the service has no such post for this member. Fails only without an answer. */
export async function getClubPost(postId: string): Promise<ClubPost | null> {
  const body = await clubsRequest(pathOf(postId)).catch((error) => {
    if (error instanceof ClubApiError) return {} as Raw;
    throw error;
  });
  const post = record(body.post ?? record(body.data).post);
  return text(post.id) ? { ...post, id: text(post.id), liked: post.hasLiked === true } : null;
}

export async function toggleClubPostLike(postId: string) {
  const { liked } = await clubsRequest(`${pathOf(postId)}/like`, { required: true, method: "POST" });
  if (liked === true) track("liked", { on: "club" });
  return liked === true;
}
