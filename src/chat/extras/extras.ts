// A thread's typers, pins and muted members, and the requests that change them.
import { createStore } from "@/lib/store";
import type { ChatProApi } from "@/services/chat/extras";
import type { useAction } from "@/ui/load/useAction";
import type { FindMode } from "../find/ChatFindSheet";
import { pollOf } from "../polls/polls.rules";
import type { ChatPin, ChatTyper } from "../readers.rules";
import { sameContent } from "../thread/merge.rules";
import type { ChatThreadState, ChatToast } from "../thread/types";
import type { ChatMessage, ChatPoll, RowPro } from "../types.rules";
import { pinToast } from "./extras.rules";

export type ChatProOptions = {
  /** Null while the thread has no id. */
  api: ChatProApi | null;
  me: string | null;
  toast: ChatToast;
  canPin: boolean;
  /** Whether polls can be started, members muted and voice notes sent here. */
  polls: boolean;
  mutes: boolean;
  voice: boolean;
  /** Returns "You" for the viewer. */
  nameOf: (userId: string) => string;
  onOpenPhoto: (url: string) => void;
};

/** A null list means that the page doesn't carry it; the held one stays. */
export type ExtrasPage = { typing?: ChatTyper[] | null; pins?: ChatPin[] | null; mutedMembers?: string[] | null };

type Extras = {
  typing: { typers: ChatTyper[]; at: number };
  pins: ChatPin[];
  mutedIds: ReadonlySet<string>;
  sheet: FindMode | "poll" | "muted" | null;
};

export const NOBODY_TYPING: Extras["typing"] = { typers: [], at: 0 };

export function createExtras(
  thread: Pick<ChatThreadState, "replaceMessage" | "reloadAfterChange">,
  latest: () => ChatProOptions & Pick<ReturnType<typeof useAction>, "run">,
) {
  const store = createStore<Extras>({ typing: NOBODY_TYPING, pins: [], mutedIds: new Set(), sheet: null });

  function set<Key extends keyof Extras>(key: Key, value: Extras[Key]) {
    if (store.get()[key] !== value) store.set({ ...store.get(), [key]: value });
  }

  // Equal lists keep their identity, so that a poll without changes renders nothing.
  const setPins = (pins: ChatPin[]) => set("pins", sameContent(store.get().pins, pins));

  function setMuted(ids: string[]) {
    const { mutedIds, sheet } = store.get();
    if (ids.length !== mutedIds.size || ids.some((id) => !mutedIds.has(id))) set("mutedIds", new Set(ids));
    if (!ids.length && sheet === "muted") set("sheet", null);
  }

  const rowPro: RowPro = {
    async onVote({ id }, optionIds) {
      const { api, run } = latest();
      if (!api) return null;
      let poll: ChatPoll | null = null;
      const voted = await run((signal) => api.vote(id, optionIds, signal), {
        key: `vote ${id}`,
        failure: "Couldn't vote — try again.",
        onDone(answer) {
          thread.replaceMessage(answer);
          poll = pollOf(answer);
        },
      });
      if (!voted) throw new Error("The vote was not saved");
      return poll;
    },
    onClosePoll({ id }) {
      const { api, run, toast } = latest();
      if (!api) return;
      void run((signal) => api.closePoll(id, signal), {
        key: `close ${id}`,
        failure: "Couldn't close the poll — try again.",
        onDone(answer) {
          thread.replaceMessage(answer);
          toast("Poll closed");
        },
      });
    },
  };

  function pin(messageId: string, pinned: boolean) {
    const { api, run, toast } = latest();
    if (!api) return;
    void run((signal) => api.setPinDetailed(messageId, pinned, signal), {
      key: `pin ${messageId}`,
      failure: "Couldn't change the pin — try again.",
      onDone({ pins, replaced }) {
        setPins(pins);
        thread.reloadAfterChange();
        toast(pinToast(pinned, replaced));
      },
    });
  }

  function mute(userId: string | undefined, muted: boolean) {
    const { api, me, nameOf, run, toast } = latest();
    if (!api || !userId || userId === me) return;
    const name = nameOf(userId);
    void run((signal) => api.setMemberMute(userId, muted, signal), {
      key: `mute ${userId}`,
      failure: "Couldn't change that — try again.",
      onDone(ids) {
        setMuted(ids);
        thread.reloadAfterChange();
        toast(muted ? `Muted ${name} — only you see this` : `Unmuted ${name}`);
      },
    });
  }

  return {
    store,
    set,
    rowPro,
    pin,
    mute,
    onPin: ({ id }: ChatMessage, pinned: boolean) => pin(id, pinned),
    onMute: ({ senderUserId }: ChatMessage, muted: boolean) => mute(senderUserId, muted),
    /** Takes over the typing members, pins and mutes of a page. Call it with the newest page only. */
    absorb({ typing, pins, mutedMembers }: ExtrasPage) {
      set("typing", typing?.length ? { typers: typing, at: Date.now() } : NOBODY_TYPING);
      if (pins) setPins(pins);
      if (mutedMembers) setMuted(mutedMembers);
    },
  };
}
