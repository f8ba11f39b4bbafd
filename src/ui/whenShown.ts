import type { LayoutChangeEvent, LayoutRectangle } from "react-native";

/** For `onLayout`: a browser measures all of a screen as nothing while another one covers it. */
export function whenShown({ nativeEvent: { layout } }: LayoutChangeEvent, take: (layout: LayoutRectangle) => void) {
  if (layout.width > 0) take(layout);
}
