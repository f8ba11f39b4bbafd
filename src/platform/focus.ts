import { AccessibilityInfo, type Text } from "react-native";
import { isAndroid } from "./device";

/** Makes a screen reader announce a text. */
export const announce = (words: string) => AccessibilityInfo.announceForAccessibility(words);

/** Call it when a step of a form replaces the previous one on the same screen. */
export const arriveAtStep = (title: string) => announce(title);

/** After a window has opened, TalkBack ignores requests for this long. */
const SETTLED_MS = 500;

/**
 * Call it when a window or sheet has opened: moves the screen reader to its title. Otherwise it would start at the
 * backdrop's close button, or stay at the button that was pressed.
 */
export function arriveInWindow(title: () => Text | undefined) {
  function focus() {
    const shown = title();
    if (shown) AccessibilityInfo.sendAccessibilityEvent(shown, "focus");
  }
  focus();
  if (isAndroid) setTimeout(focus, SETTLED_MS);
}

/** Only needed in browsers: phones move a screen reader's focus to a new screen by themselves. */
export const arriveAtScreen = () => () => {};

/** Only needed in browsers: phones restore the focus when a window closes. */
export const leaveWindow = () => {};

/** Only needed in browsers: phones don't announce windows by name. */
export const titleIn = (_content: unknown): string | undefined => undefined;
