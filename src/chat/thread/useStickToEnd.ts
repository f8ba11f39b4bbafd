import { type RefObject, useState } from "react";
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from "react-native";
import { isAtEnd } from "./gestures.rules";

type ListRef = RefObject<{ scrollToEnd: (options: { animated: boolean }) => void } | null>;

export function stickToEnd(list: ListRef) {
  let atEnd = true;
  let height = 0;
  return {
    scrollEventThrottle: 32,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      atEnd = isAtEnd(
        nativeEvent.contentOffset.y,
        nativeEvent.layoutMeasurement.height,
        nativeEvent.contentSize.height,
      );
    },
    onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      if (height > 0 && Math.abs(layout.height - height) > 1 && atEnd) list.current?.scrollToEnd({ animated: true });
      height = layout.height;
    },
  };
}

/** Props that keep a list at its end when the keyboard or a growing composer changes its height. */
export function useStickToEnd(list: ListRef) {
  const [props] = useState(() => stickToEnd(list));
  return props;
}
