// Where the list stands: at its end, away from it, or at a message that was jumped to.
import { createRef } from "react";
import type { FlatList } from "react-native";
import { createStore } from "@/lib/store";
import { isWeb } from "@/platform/device";
import { indexOfMessage } from "../messages/replies.rules";
import type { ChatMessage } from "../types.rules";
import type { ThreadCore } from "./core";
import { distanceFromEnd, isAtEnd, showJumpToLatest } from "./gestures.rules";
import type { Pages } from "./pages";
import type { ThreadListProps } from "./types";
import { stickToEnd } from "./useStickToEnd";

const FLASH_MS = 1400;
const NEAR_TOP_PX = 120;
const JUMP_PAGES = 5;
const SCROLL_RETRIES = 3;
const RETRY_MS = 120;
const AFTER_SEND_MS = 50;

type Place = {
  away: boolean;
  /** The last message when the member scrolled away. */
  sinceId: string | null;
  /** The message to scroll to once the list has rendered it. */
  wantedId: string | null;
  flashId: string | null;
};

export function createScrolling(core: ThreadCore, pages: Pages) {
  const place = createStore<Place>({ away: false, sinceId: null, wantedId: null, flashId: null });
  const set = (changes: Partial<Place>) => place.set({ ...place.get(), ...changes });
  const listRef = createRef<FlatList<ChatMessage>>();
  let atEnd = true;
  let dragged = false;
  let offset = 0;
  let bottomEdge = 0;
  let content = { height: 0, firstId: "" };
  let retries = 0;
  let flashTimer: ReturnType<typeof setTimeout> | undefined;
  let scrollTimer: ReturnType<typeof setTimeout> | undefined;

  function scrollSoon(scroll: () => void, ms: number) {
    clearTimeout(scrollTimer);
    scrollTimer = setTimeout(scroll, ms);
  }

  function scrollToMessage(id: string) {
    const index = indexOfMessage(core.get().messages, id);
    if (index >= 0) listRef.current?.scrollToIndex({ index, viewPosition: 0.5, animated: true });
  }

  const scrollTo = (to: number) => listRef.current?.scrollToOffset({ offset: to, animated: false });
  // The list's own `scrollToEnd` guesses the height of a row that it hasn't measured yet, and may stop short.
  const scrollToEnd = () => listRef.current?.scrollToOffset({ offset: content.height, animated: true });
  const stick = stickToEnd({ current: { scrollToEnd } });

  const listProps: ThreadListProps = {
    ...stick,
    onScroll(event) {
      stick.onScroll(event);
      const { contentOffset, layoutMeasurement, contentSize } = event.nativeEvent;
      const position = [contentOffset.y, layoutMeasurement.height, contentSize.height] as const;
      // Rows that grow move the end away too, and a composer that shrinks lowers the offset: neither leaves the end.
      const edge = Math.round(contentOffset.y + layoutMeasurement.height);
      const movedUp = contentOffset.y < offset && edge < bottomEdge;
      atEnd = isAtEnd(...position) || (atEnd && !movedUp);
      [offset, bottomEdge] = [contentOffset.y, edge];
      const away = !atEnd && showJumpToLatest(distanceFromEnd(...position));
      const { messages, hasMore } = core.get();
      if (away !== place.get().away) set({ away, sinceId: (away && messages.at(-1)?.id) || null });
      if (hasMore && dragged && offset < NEAR_TOP_PX) void pages.loadEarlier();
    },
    onScrollBeginDrag() {
      dragged = true;
    },
    onContentSizeChange(_, height) {
      const before = content;
      const { messages } = core.get();
      content = { height, firstId: messages[0]?.id ?? "" };
      if (place.get().flashId) return;
      if (atEnd) return scrollTo(height);
      // A browser's list doesn't keep its place by itself when older messages come in above.
      if (isWeb && indexOfMessage(messages, before.firstId) > 0) scrollTo(offset + height - before.height);
    },
    onScrollToIndexFailed({ index, averageItemLength }) {
      scrollTo(averageItemLength * index);
      const id = core.get().messages[index]?.id;
      if (id && retries++ < SCROLL_RETRIES) scrollSoon(() => scrollToMessage(id), RETRY_MS);
    },
  };

  async function jumpTo(id: string, maxPages = JUMP_PAGES) {
    const isHeld = () => indexOfMessage(core.get().messages, id) >= 0;
    for (let loaded = 0; loaded < maxPages && !isHeld(); loaded++) {
      const older = await pages.nextOlder();
      if (!core.mounted) return;
      if (older === "failed") return core.adapter.toast("Couldn't load — try again.", "error");
      if (older === "end") break;
    }
    if (isHeld()) set({ wantedId: id });
    else core.adapter.toast("That message isn't in your chat anymore", "error");
  }

  function completeJump(id: string) {
    [atEnd, retries] = [false, 0];
    set({ wantedId: null, flashId: id });
    scrollToMessage(id);
    clearTimeout(flashTimer);
    flashTimer = setTimeout(() => set({ flashId: null }), FLASH_MS);
  }

  return {
    place,
    listRef,
    listProps,
    jumpTo,
    completeJump,
    jumpToLatest() {
      atEnd = true;
      set({ away: false, sinceId: null });
      scrollToEnd();
    },
    followSent() {
      atEnd = true;
      scrollSoon(scrollToEnd, AFTER_SEND_MS);
    },
    stop() {
      clearTimeout(flashTimer);
      clearTimeout(scrollTimer);
    },
  };
}
