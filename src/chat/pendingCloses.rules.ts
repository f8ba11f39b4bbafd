/** A chat that someone deleted, held back while it can be undone. */
export type PendingClose = { conversationId: string; upTo: number; sub: string; deadline: number; name: string };

export type CloseOutcome = "closed" | "kept" | "failed";

export const UNDO_WINDOW_MS = 5000;
export const DELETED_TEXT = "Chat deleted";
export const UNDO_LABEL = "Undo";
export const TOO_LATE_TEXT = "Already deleted — it comes back if they message you.";

export const undoToastKey = ({ sub, conversationId, deadline }: PendingClose) =>
  `chat-undo:${sub}:${conversationId}:${deadline}`;

/** What whoever deleted the chat is told of the service's answer, as long as they are still here. */
export function outcomeToast({ sub, name }: PendingClose, outcome: CloseOutcome, activeSub: string | null) {
  if (outcome === "closed" || !activeSub || activeSub !== sub) return null;
  if (outcome === "failed") return { text: "Couldn't delete that chat — try again.", kind: "error" } as const;
  const from = name ? ` from ${name}` : "";
  return { text: `New message${from} — chat kept`, kind: "success" } as const;
}

export type PendingCloseState = {
  /** The one delete that can still be undone. */
  pending: PendingClose | null;
  committing: readonly PendingClose[];
  closed: readonly { conversationId: string; sub: string; at: number }[];
};

export const NO_CLOSES: PendingCloseState = { pending: null, committing: [], closed: [] };

/** A list that was asked for before a delete finished may still hold that chat. */
export function hiddenChats(state: PendingCloseState, sub: string | null | undefined, askedAt: number) {
  const hidden = [state.pending, ...state.committing, ...state.closed.filter(({ at }) => at >= askedAt)];
  return new Set(hidden.flatMap((close) => (close && sub && close.sub === sub ? close.conversationId : [])));
}

/** The given list itself when nothing is hidden. */
export function visibleConversations<Chat extends { id: string }>(
  conversations: Chat[],
  state: PendingCloseState,
  sub: string | null | undefined,
  askedAt: number,
) {
  const hidden = hiddenChats(state, sub, askedAt);
  return conversations.some(({ id }) => hidden.has(id))
    ? conversations.filter(({ id }) => !hidden.has(id))
    : conversations;
}
