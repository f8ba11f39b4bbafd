import { type CloseOutcome, NO_CLOSES, type PendingClose } from "./pendingCloses.rules";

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

// Stand-in: the store's state, once chats can be deleted.
export const usePendingCloses = () => NO_CLOSES;
