import type { LayoutChangeEvent, LayoutRectangle } from "react-native";

/** For `onLayout`: ignores layouts with a width of 0, which browsers report while another screen covers this one. */
export function whenShown({ nativeEvent: { layout } }: LayoutChangeEvent, take: (layout: LayoutRectangle) => void) {
  if (layout.width > 0) take(layout);
}
