// What members can like and comment on, by type and id.
import type { Interaction, World } from "../world/world";

export type Content = Pick<Interaction, "contentType" | "contentId">;

export const isOn =
  ({ contentType, contentId }: Content) =>
  (one: Interaction) =>
    one.contentType === contentType && one.contentId === contentId;

/** The likes and comments of many items, counted in one pass over the interactions. */
export function countsOf(world: World, viewerId: string | undefined) {
  const counts = new Map<string, { stats: { likes: number; comments: number }; liked: boolean }>();
  const of = ({ contentType, contentId }: Content) => {
    const key = `${contentType}:${contentId}`;
    const known = counts.get(key) ?? { stats: { likes: 0, comments: 0 }, liked: false };
    counts.set(key, known);
    return known;
  };
  for (const one of world.interactions) {
    if (one.kind === "comment") of(one).stats.comments += 1;
    if (one.kind !== "like") continue;
    of(one).stats.likes += 1;
    if (one.memberId === viewerId) of(one).liked = true;
  }
  return (contentType: string, contentId: string) => of({ contentType, contentId });
}
