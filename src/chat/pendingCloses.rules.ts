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
