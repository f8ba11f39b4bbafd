import { useEffect, useEffectEvent, useState } from "react";
import { useAuth } from "@/identity/useAuth";
import { useStore } from "@/lib/store";
import { confirmed, destructive } from "@/ui/dialog/confirmed";
import { useAction } from "@/ui/load/useAction";
import { useSignInFirst } from "@/ui/navigation/useSignInFirst";
import { useToast } from "@/ui/toast/useToast";
import type { CommentStore, ThreadComment } from "../feed.rules";
import { createThread } from "./thread";

const OWN = { title: "Delete comment?", text: "This cannot be undone.", verb: "Delete" };
const OTHERS = {
  title: "Remove this comment?",
  text: "It comes off your car for everyone. This cannot be undone.",
  verb: "Remove",
};

/** An item's comments, with the actions of their buttons. */
export function useCommentThread(source: CommentStore, onCountChange?: (count: number) => void) {
  const { user, signedIn } = useAuth();
  const signInFirst = useSignInFirst();
  const toast = useToast();
  const [thread, setThread] = useState(() => createThread(source));
  const { run, isBusy } = useAction(thread.load);
  const [draft, setDraft] = useState("");
  const [editing, setEditing] = useState<ThreadComment | null>(null);
  const { comments, loaded, removed, loading } = useStore(thread.store, (shown) => shown);
  const left = comments.filter(({ id }) => !removed.has(id));

  function stopEditing() {
    setEditing(null);
    setDraft("");
  }

  if (thread.source !== source) {
    setThread(createThread(source));
    if (editing) stopEditing();
  }
  useEffect(() => void thread.load(), [thread]);

  const count = loaded ? left.length : undefined;
  const tellCount = useEffectEvent((now: number) => onCountChange?.(now));
  useEffect(() => {
    if (count !== undefined) tellCount(count);
  }, [count]);

  const onSignedOut = () => toast("Sign in to comment", "error");

  async function send() {
    const text = draft.trim();
    if (!text || signInFirst()) return;
    await run((signal) => (editing ? thread.save(editing.id, text, signal) : thread.post(text, signal)), {
      key: thread.key,
      failure: editing ? "Could not save that" : "Could not post that",
      onDone: stopEditing,
      onSignedOut,
    });
  }

  function edit(comment: ThreadComment) {
    setEditing(comment);
    setDraft(comment.content);
  }

  async function remove(comment: ThreadComment) {
    const { title, text, verb } = comment.authorId === user?.sub ? OWN : OTHERS;
    if (!(await confirmed(title, text, destructive(verb)))) return;
    if (editing?.id === comment.id) stopEditing();
    await run(() => thread.remove(comment.id), { key: comment.id, failure: "Could not delete that", onSignedOut });
  }

  return {
    comments: left,
    loading,
    failed: !loading && !loaded,
    reload: thread.load,
    sending: isBusy(thread.key),
    memberId: user?.sub,
    signedIn,
    draft,
    setDraft,
    editing,
    edit,
    stopEditing,
    signInFirst,
    send,
    remove,
  };
}
