export type ShareRef = { kind: string; id: string; ownerId?: string | null; grant?: string | null };

/** What the messages service needs to draw shared things as cards. */
export const shareCardsBody = (refs: ShareRef[]) => ({
  refs: refs.map(({ kind, id, ownerId, grant }) => {
    if (kind === "vehicle" && ownerId) return { kind, id, ownerId };
    return kind === "meet" && grant ? { kind, id, grant } : { kind, id };
  }),
});
