import { createContext, useRef } from "react";
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView, View } from "react-native";

/** Room kept above the revealed view, so that the text field stays visible. */
const ABOVE = 46;

/**
 * Scrolls the surrounding scroll view until a view that has just appeared is visible, such as search results below a
 * field.
 */
export const RevealContext = createContext<(view: View | null) => void>(() => {});

/**
 * Spread `scroller` onto the scroll view, set `content` as the ref of its only child, and pass `reveal` to
 * `RevealContext`.
 */
export function useReveal() {
  const ref = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const seen = useRef({ top: 0, height: 0 });

  function reveal(view: View | null) {
    if (!content.current) return;
    view?.measureLayout(content.current, (_x, y, _width, height) => {
      const top = Math.min(y + height - seen.current.height, y - ABOVE);
      if (top > seen.current.top) ref.current?.scrollTo({ y: top });
    });
  }

  const scroller = {
    ref,
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      seen.current.height = nativeEvent.layout.height;
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      seen.current.top = nativeEvent.contentOffset.y;
    },
    scrollEventThrottle: 16,
  };
  return { scroller, content, reveal };
}
