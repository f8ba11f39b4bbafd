import { AccessibilityInfo, type Text } from "react-native";

/** Has a screen reader say what has just appeared. */
export const announce = (words: string) => AccessibilityInfo.announceForAccessibility(words);

/** A step with this title has taken the place of another on the same screen. */
export const arriveAtStep = (title: string) => announce(title);

/** A window has opened: a screen reader begins at its title, not at the button behind it that closes it. */
export const arriveInWindow = (title: Text | undefined) => {
  if (title) AccessibilityInfo.sendAccessibilityEvent(title, "focus");
};

/** Phones lead a screen reader from screen to screen by themselves. */
export const arriveAtScreen = () => () => {};

/** And back from a window that has closed. */
export const leaveWindow = () => {};

/** Their windows have no names. */
export const titleIn = (_content: unknown): string | undefined => undefined;
