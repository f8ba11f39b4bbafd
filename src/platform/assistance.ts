// The system's accessibility settings that the app adapts to.
import { AccessibilityInfo } from "react-native";

const on = { screenReader: false, stillness: false };

function follow(setting: keyof typeof on, event: "screenReaderChanged" | "reduceMotionChanged", now: Promise<boolean>) {
  const note = (isOn: boolean) => {
    on[setting] = isOn;
  };
  now.then(note, () => {}); // a setting that can't be read counts as off
  AccessibilityInfo.addEventListener(event, note);
}

follow("screenReader", "screenReaderChanged", AccessibilityInfo.isScreenReaderEnabled());
follow("stillness", "reduceMotionChanged", AccessibilityInfo.isReduceMotionEnabled());

export const usesScreenReader = () => on.screenReader;

/** Whether reduced motion is requested. Then there are no endless animations, nor movements across the screen. */
export const prefersStill = () => on.stillness;
