import type { AccessibilityActionEvent } from "react-native";
import type { MessageLink } from "./MessageText";
import type { RowProps } from "./types";

/**
 * Screen-reader actions that replace a message's gestures. `onLongPress` opens the full menu. Put them on a view: phones
 * drop those of a text.
 */
export function byScreenReader(
  { item, canReply, canReact, actions }: RowProps,
  onLongPress: () => void,
  links: MessageLink[] = [],
) {
  const offers = [
    ...links.map(({ label, open }, n) => ({ name: `open${n}`, label, when: true, run: open })),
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
