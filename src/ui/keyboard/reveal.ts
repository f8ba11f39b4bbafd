import { createContext, useRef } from "react";
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView, View } from "react-native";

/** Room kept above what is revealed, so that the line that one types in stays in sight. */
const ABOVE = 46;

/** Brings up what has come in below the edge of the scroller around it, such as answers to what one types. */
export const RevealContext = createContext<(view: View | null) => void>(() => {});

/** `scroller` is for the scroll view, `content` for the one view inside it, `reveal` for the context around that. */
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
