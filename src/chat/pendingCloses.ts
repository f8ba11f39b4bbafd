import type { CloseOutcome, PendingClose } from "./pendingCloses.rules";

export type CloseEvent =
  | { type: "added" | "undone"; entry: PendingClose }
  | { type: "committing"; entries: PendingClose[]; reason: string }
  | { type: "settled"; entry: PendingClose; outcome: CloseOutcome };

// Until chats are open, none can be deleted.
export const pendingCloses = {
  onEvent: (_listener: (event: CloseEvent) => void) => () => {},
  undo: (_entry: PendingClose) => false,
  flush: async (_reason: string) => {},
};
