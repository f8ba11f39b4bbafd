import type { ComponentProps } from "react";
import { useSignInFirst } from "@/ui/navigation/useSignInFirst";
import { useEntryLike } from "./entryLikes";
import { JourneyEntryCard } from "./JourneyEntryCard";

type Props = Omit<ComponentProps<typeof JourneyEntryCard>, "liked" | "likeCount" | "onToggleLike">;

/** An entry's card with a working like button. */
export function LikedEntryCard({ entry, ...card }: Props) {
  const signInFirst = useSignInFirst();
  const { liked, likes, comments, toggle } = useEntryLike(entry);
  return (
    <JourneyEntryCard
      {...card}
      entry={{ ...entry, commentCount: comments }}
      liked={liked}
      likeCount={likes}
      onToggleLike={() => signInFirst() || toggle()}
    />
  );
}
