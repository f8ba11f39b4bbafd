import { AccessibilityInfo, type Text } from "react-native";

/** Makes a screen reader announce a text. */
export const announce = (words: string) => AccessibilityInfo.announceForAccessibility(words);

/** Call it when a step of a form replaces the previous one on the same screen. */
export const arriveAtStep = (title: string) => announce(title);

/**
 * Call it when a modal window opens: moves the screen reader to its title. Otherwise it would start at the backdrop's
 * close button.
 */
export const arriveInWindow = (title: Text | undefined) => {
  if (title) AccessibilityInfo.sendAccessibilityEvent(title, "focus");
};

/** Only needed in browsers: phones move a screen reader's focus to a new screen by themselves. */
export const arriveAtScreen = () => () => {};

/** Only needed in browsers: phones restore the focus when a window closes. */
export const leaveWindow = () => {};

/** Only needed in browsers: phones don't announce windows by name. */
export const titleIn = (_content: unknown): string | undefined => undefined;
