import { useEffect, useEffectEvent } from "react";
import { type CloseEvent, pendingCloses } from "@/chat/pendingCloses";
import {
  DELETED_TEXT,
  outcomeToast,
  type PendingClose,
  TOO_LATE_TEXT,
  UNDO_LABEL,
  undoToastKey,
} from "@/chat/pendingCloses.rules";
import { activeSub } from "@/identity/auth";
import { useToast, useToastDismiss } from "@/ui/toast/useToast";

/** Shows a toast for each deleted chat, on any screen, with a button that undoes the deletion. */
export function PendingCloseToasts() {
  const toast = useToast();
  const dismiss = useToastDismiss();

  function undo(entry: PendingClose) {
    if (!pendingCloses.undo(entry)) toast(TOO_LATE_TEXT);
  }

  const hear = useEffectEvent((event: CloseEvent) => {
    if (event.type === "added") {
      const { entry } = event;
      toast(DELETED_TEXT, "success", {
        key: undoToastKey(entry),
        action: { label: UNDO_LABEL, onPress: () => undo(entry) },
      });
    }
    if (event.type === "committing") for (const entry of event.entries) dismiss(undoToastKey(entry));
    if (event.type === "settled") {
      const words = outcomeToast(event.entry, event.outcome, activeSub());
      if (words) toast(words.text, words.kind);
    }
  });

  useEffect(() => pendingCloses.onEvent((event) => hear(event)), []);
  return null;
}
