import type { AccessibilityActionEvent } from "react-native";
import type { RowProps } from "./types";

/** Screen-reader actions that replace a message's gestures. `onLongPress` opens the full menu. */
export function byScreenReader({ item, canReply, canReact, actions }: RowProps, onLongPress: () => void) {
  const offers = [
    { name: "reply", label: "Reply", when: canReply, run: () => actions.onSwipeReply(item) },
    { name: "react", label: "React", when: canReact, run: () => actions.onPickReaction(item) },
    { name: "more", label: "More", when: true, run: onLongPress },
  ].filter(({ when }) => when);
  return {
    accessibilityHint: "Hold for reactions and more",
    accessibilityActions: offers.map(({ name, label }) => ({ name, label })),
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      offers.find(({ name }) => name === nativeEvent.actionName)?.run(),
  };
}
