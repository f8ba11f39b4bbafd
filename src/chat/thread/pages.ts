// Loads a thread's pages and merges them into the held list, in whatever order the responses arrive.
//
// Newest pages: every load gets a number. When a response is applied, or the member changes something, `outdated`
// rises, and responses to loads up to that number are discarded. So no page undoes a newer one or a change.
// Older pages: one load at a time, starting at `cursor`, which only moves back. `startReached` is set once the thread's
// first message has been loaded.
// After a long absence there can be a gap between the newest page and the held messages that is too large to fill. Then
// the older messages are dropped and loaded again from that page on (a restart), and the response to an older-page
// request made before the restart is discarded.
import { errorWords, isGone } from "@/lib/errors";
import { isActive } from "@/platform/appState";
import { isLocal } from "../messages/actions.rules";
import { sentAt } from "../messages/times.rules";
import type { ChatReactions } from "../reactions/chatReactions";
import type { ChatMessage } from "../types.rules";
import type { ThreadCore } from "./core";
import {
  leavesGap,
  mergePolled,
  olderCursor,
  oldestSentAt,
  prependOlder,
  pruneSettled,
  reuseUnchanged,
  type Settled,
  settleSent,
} from "./merge.rules";
import type { Cursor, Page } from "./types";

const MAX_GAP_PAGES = 5;

export type Pages = ReturnType<typeof createPages>;

/** `onNewest` is called after a newest page was merged. */
export function createPages(core: ThreadCore, reactions: ChatReactions, onNewest: () => void) {
  let settled: Settled = new Map();
  let cursor: Cursor | null = null;
  let startReached = false;
  let hasPage = false;
  let lastStarted = 0;
  /** Responses to loads up to this one are discarded. */
  let outdated = 0;
  /** How often the older messages were dropped because of a gap. */
  let restarts = 0;
  let olderLoad: Promise<ChatMessage[] | "end" | "failed"> | null = null;

  const hasGap = ({ messages, hasMore }: Page) => hasMore && leavesGap(messages, core.get().messages, settled);

  /** After a long absence, adds the pages between the newest one and the held messages. */
  async function bridged(newest: Page) {
    let span = newest;
    for (let loaded = 0; loaded < MAX_GAP_PAGES && span.nextBefore !== null && hasGap(span); loaded++) {
      const older = await core.adapter.fetchPage(span.nextBefore);
      span = { ...older, messages: [...older.messages, ...span.messages] };
    }
    return span;
  }

  function apply(page: Page, span: Page, startedAt: number) {
    const { messages: held, hasMore } = core.get();
    let kept = held;
    if (hasGap(span)) {
      const oldest = oldestSentAt(span.messages) ?? 0;
      kept = held.filter((message) => isLocal(message) || sentAt(message) >= oldest);
      [cursor, startReached] = [null, false];
      restarts++;
    }
    settled = pruneSettled(settled, span.messages, startedAt);
    reactions.prune(span.messages, startedAt);
    const messages = reuseUnchanged(reactions.overlay(mergePolled(span.messages, kept, settled)), held);
    cursor = olderCursor(cursor, span.nextBefore);
    hasPage = true;
    const more = hasMore || (span.hasMore && !startReached);
    core.set({ messages, loading: false, failed: false, gone: null, hasMore: more });

    onNewest();
    const { adapter } = core;
    adapter.onPage?.(page, true);
    if (adapter.me && core.focused && isActive()) adapter.markSeen(page.messages, core.setMessages);
  }

  async function load() {
    if (!core.adapter.threadId) return;
    const turn = ++lastStarted;
    const startedAt = Date.now();
    try {
      const page = await core.adapter.fetchPage(null);
      const span = turn > outdated ? await bridged(page) : page;
      if (turn <= outdated) return;
      outdated = turn;
      apply(page, span, startedAt);
    } catch (error) {
      // A refusal without a sentence may come from a proxy, so a retry may help.
      const gone = (!hasPage && isGone(error) && errorWords(error, "")) || core.get().gone;
      core.set({ loading: false, failed: !hasPage, gone });
    }
  }

  async function fetchOlder(before: Cursor) {
    const restartsBefore = restarts;
    const page = await core.adapter.fetchPage(before).catch(() => null);
    olderLoad = null;
    // A page requested before a restart would leave a gap after it.
    if (!page || restarts !== restartsBefore) {
      core.set({ loadingOlder: false });
      return page ? [] : "failed";
    }
    cursor = olderCursor(cursor, page.nextBefore);
    startReached = !page.hasMore;
    const messages = reactions.overlay(prependOlder(page.messages, core.get().messages));
    core.set({ messages, hasMore: page.hasMore, loadingOlder: false });
    core.adapter.onPage?.(page, false);
    return page.messages;
  }

  /** Loads the next older page, or returns the load that is already running. */
  async function nextOlder() {
    if (olderLoad) return olderLoad;
    const before = olderCursor(cursor, core.adapter.oldestCursor(core.get().messages));
    if (!hasPage) return "failed";
    if (startReached || before === null) return "end";
    core.set({ loadingOlder: true });
    olderLoad = fetchOlder(before);
    return olderLoad;
  }

  return {
    load,
    nextOlder,
    async loadEarlier() {
      const loaded = olderLoad ? null : await nextOlder();
      return Array.isArray(loaded) ? loaded : null;
    },
    reloadAfterChange() {
      outdated = lastStarted;
      if (core.mounted) void load();
    },
    /** Replaces a local message with the service's copy, and keeps that until a page contains it. */
    settle(localId: string, sent: ChatMessage) {
      const { messages, hasMore } = core.get();
      // When a response comes so late that its message is older than all held ones, the older pages will bring the
      // message.
      const known = messages.filter(({ id }) => !settled.has(id));
      const belongs = !!sent.id && !(hasMore && sentAt(sent) < (oldestSentAt(known) ?? 0));
      if (belongs && !messages.some(({ id }) => id === sent.id)) settled = new Map(settled).set(sent.id, Date.now());
      core.set({ messages: settleSent(messages, localId, belongs ? sent : null) });
    },
  };
}
