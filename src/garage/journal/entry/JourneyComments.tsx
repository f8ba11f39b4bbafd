import { type ReactElement, type ReactNode, useState } from "react";
import { CommentThread } from "@/feed/comments/CommentThread";
import type { CommentStore } from "@/feed/feed.rules";
import { noteComments } from "@/feed/likes/useLike";
import { useBlockedIds } from "@/members/blocked/useBlockedIds";
import { createJourneyComment, deleteJourneyComment, fetchJourneyComments } from "@/services/garage/journalComments";
import { entryPath } from "./entryPage.rules";

type Props = { entryId: string; buildId?: string; children: ReactNode; below: ReactElement | null };

const storeOf = (entryId: string): CommentStore => ({
  load: () => fetchJourneyComments(entryId),
  create: (text, signal) => createJourneyComment(entryId, text, signal),
  remove: deleteJourneyComment,
});

/** The page of a journal entry, with its comments. */
export const JourneyComments = (props: Props) => <Thread key={props.entryId} {...props} />;

function Thread({ entryId, buildId, ...page }: Props) {
  const [store] = useState(() => storeOf(entryId));
  const blocked = useBlockedIds();
  return (
    <CommentThread
      {...page}
      title="Update"
      store={store}
      hideAuthors={blocked}
      reportContextUrl={entryPath({ id: entryId, buildId })}
      onCountChange={(count) => noteComments("journey", entryId, count)}
    />
  );
}
