import { record } from "@/lib/read";

/** A deleted chat whose request waits while the member can still undo. */
export type PendingClose = { conversationId: string; upTo: number; sub: string; deadline: number; name: string };

export type CloseOutcome = "closed" | "kept" | "failed";

export const UNDO_WINDOW_MS = 5000;
/** Reaching the toast's button with a screen reader takes longer. */
export const READER_UNDO_WINDOW_MS = 60_000;
export const DELETED_TEXT = "Chat deleted";
export const UNDO_LABEL = "Undo";
export const TOO_LATE_TEXT = "Already deleted — it comes back if they message you.";

export const undoToastKey = ({ sub, conversationId, deadline }: PendingClose) =>
  `chat-undo:${sub}:${conversationId}:${deadline}`;

export const shouldFlushOnAppState = (state: string) => state === "background" || state === "inactive";

type CloseRefusal = "new-messages" | "failed";

export function closeRefusal(error: unknown): CloseRefusal {
  const { code, status } = record(error);
  return code === "NEW_MESSAGES" || status === 409 ? "new-messages" : "failed";
}

export const closeOutcome = (error: unknown): CloseOutcome => (closeRefusal(error) === "failed" ? "failed" : "kept");

export function closeRefusalText(kind: CloseRefusal, name: string) {
  if (kind === "failed") return "Couldn't delete that chat — try again.";
  return name.trim() ? `New message from ${name.trim()} — chat kept` : "New message — chat kept";
}

/** The toast about the service's response to a delete. None once another account is signed in. */
export function outcomeToast({ sub, name }: PendingClose, outcome: CloseOutcome, activeSub: string | null) {
  if (outcome === "closed" || !activeSub || activeSub !== sub) return null;
  if (outcome === "failed") return { text: closeRefusalText("failed", name), kind: "error" } as const;
  return { text: closeRefusalText("new-messages", name), kind: "success" } as const;
}

export type PendingCloseState = {
  /** The only delete that can still be undone. */
  pending: PendingClose | null;
  committing: readonly PendingClose[];
  closed: readonly { conversationId: string; sub: string; at: number }[];
};

export const NO_PENDING_CLOSES: PendingCloseState = { pending: null, committing: [], closed: [] };

const CLOSED_HISTORY = 50;

export type CloseAction =
  | { type: "add" | "undo"; entry: PendingClose }
  | { type: "flush" }
  | { type: "expire"; now: number }
  | { type: "settled"; entry: PendingClose; outcome: CloseOutcome; at: number };

type Transition = { state: PendingCloseState; send: PendingClose[] };
type OwnChat = Pick<PendingClose, "conversationId" | "sub">;

const sameChat = (a: OwnChat, b: OwnChat) => a.conversationId === b.conversationId && a.sub === b.sub;
const sameEntry = (a: PendingClose, b: PendingClose) => sameChat(a, b) && a.deadline === b.deadline;

const sendingNothing = (state: PendingCloseState): Transition => ({ state, send: [] });

function sendingPending(state: PendingCloseState, next: PendingClose | null = null): Transition {
  const send = state.pending ? [state.pending] : [];
  return { state: { ...state, pending: next, committing: [...state.committing, ...send] }, send };
}

function settled(state: PendingCloseState, entry: PendingClose, outcome: CloseOutcome, at: number) {
  const committing = state.committing.filter((running) => !sameEntry(running, entry));
  if (committing.length === state.committing.length) return state;
  if (outcome !== "closed") return { ...state, committing };
  const others = state.closed.filter((close) => !sameChat(close, entry));
  const closed = [...others, { conversationId: entry.conversationId, sub: entry.sub, at }].slice(-CLOSED_HISTORY);
  return { ...state, committing, closed };
}

/** Returns the next state (the same object when nothing changes) and the deletes whose requests start now. */
export function pendingCloseReducer(state: PendingCloseState, action: CloseAction): Transition {
  const { pending } = state;
  switch (action.type) {
    case "add":
      if (pending && sameChat(pending, action.entry)) return sendingNothing({ ...state, pending: action.entry });
      return sendingPending(state, action.entry);
    case "undo":
      return sendingNothing(pending && sameEntry(pending, action.entry) ? { ...state, pending: null } : state);
    case "flush":
      return pending ? sendingPending(state) : sendingNothing(state);
    case "expire":
      return pending && pending.deadline <= action.now ? sendingPending(state) : sendingNothing(state);
    case "settled":
      return sendingNothing(settled(state, action.entry, action.outcome, action.at));
  }
}

/** A list that was requested before a delete finished may still contain that chat. */
export function hiddenChats(state: PendingCloseState, sub: string | null | undefined, askedAt: number) {
  const hidden = [state.pending, ...state.committing, ...state.closed.filter(({ at }) => at >= askedAt)];
  return new Set(hidden.flatMap((close) => (close && sub && close.sub === sub ? close.conversationId : [])));
}

/** Returns the given list itself when nothing is hidden. */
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
