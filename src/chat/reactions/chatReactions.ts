// The viewer's reactions in one thread: shown at once, one request at a time per message, rolled back on failure.
import { isAccountSuspendedError, SUSPENDED_ACTION_WORDS } from "@/identity/standing.rules";
import { apiErrorCode, apiErrorStatus } from "@/services/client";
import { canReactTo } from "../messages/actions.rules";
import type { ThreadCore } from "../thread/core";
import { changeMessage } from "../thread/merge.rules";
import type { ChatMessage } from "../types.rules";
import { applyReaction, myReaction, overlayPending, type PendingReactions, prunePending } from "./reactions.rules";

const WORDS_BY_STATUS: Record<number, string> = {
  403: "You can't react in this chat.",
  404: "That message isn't in your chat anymore.",
  429: "Slow down — try that again in a moment.",
};

export function reactionErrorText(error: unknown) {
  if (isAccountSuspendedError(error)) return SUSPENDED_ACTION_WORDS;
  const invalid = apiErrorCode(error) === "INVALID_EMOJI";
  const byCode = invalid ? "That emoji can't be used as a reaction." : "Couldn't react — try again.";
  return WORDS_BY_STATUS[apiErrorStatus(error) ?? 0] ?? byCode;
}

type Send = (emoji: string | null) => Promise<ChatMessage>;
type Outcome = { answer: ChatMessage } | { error: unknown };

/** However often the member taps while a request runs, only one more request follows, with the last choice. */
export function createReactionQueue(onDone: (messageId: string, outcome: Outcome) => void) {
  const jobs = new Map<string, { want: string | null; send: Send }>();

  async function run(messageId: string, want: string | null, send: Send): Promise<void> {
    const outcome = await send(want).then(
      (answer) => ({ answer }),
      (error: unknown) => ({ error }),
    );
    const job = jobs.get(messageId);
    if (job && job.want !== want) return run(messageId, job.want, job.send);
    jobs.delete(messageId);
    onDone(messageId, outcome);
  }

  return {
    set(messageId: string, want: string | null, send: Send) {
      const running = jobs.has(messageId);
      jobs.set(messageId, { want, send });
      if (!running) void run(messageId, want, send);
    },
  };
}

export type ChatReactions = ReturnType<typeof createChatReactions>;

export function createChatReactions(core: ThreadCore) {
  let pending: PendingReactions = new Map();

  const change = (messageId: string, changed: (held: ChatMessage) => ChatMessage) =>
    core.setMessages((messages) => changeMessage(messages, messageId, changed));

  const show = (messageId: string, emoji: string | null) =>
    change(messageId, (held) => applyReaction(held, core.adapter.me, emoji, Date.now()));

  const queue = createReactionQueue((messageId, outcome) => {
    const entry = pending.get(messageId);
    if ("answer" in outcome) {
      if (entry) pending = new Map(pending).set(messageId, { ...entry, doneAt: Date.now() });
      return change(messageId, (held) => ({ ...held, reactions: outcome.answer.reactions ?? {} }));
    }
    pending = new Map([...pending].filter(([id]) => id !== messageId));
    if (entry) show(messageId, entry.base);
    core.adapter.toast(reactionErrorText(outcome.error), "error");
  });

  return {
    react(message: ChatMessage, emoji: string | null) {
      const { me, sendReaction } = core.adapter;
      if (!sendReaction || !canReactTo(message, me, { canReact: true })) return;
      const earlier = pending.get(message.id);
      const base = earlier ? earlier.base : myReaction(message.reactions, me);
      pending = new Map(pending).set(message.id, { emoji, at: Date.now(), doneAt: null, base });
      show(message.id, emoji);
      queue.set(message.id, emoji, (want) => sendReaction(message.id, want));
    },
    prune(page: ChatMessage[], pollStartedAt: number) {
      pending = prunePending(pending, page, core.adapter.me, pollStartedAt);
    },
    /** Keeps a new reaction visible while pages still return the state before it. */
    overlay: (messages: ChatMessage[]) => overlayPending(messages, pending, core.adapter.me),
  };
}
