// What the system's accessibility settings ask of every app.
import { AccessibilityInfo } from "react-native";

const on = { screenReader: false, stillness: false };

function follow(setting: keyof typeof on, event: "screenReaderChanged" | "reduceMotionChanged", now: Promise<boolean>) {
  const note = (isOn: boolean) => {
    on[setting] = isOn;
  };
  now.then(note, () => {}); // without an answer it counts as off
  AccessibilityInfo.addEventListener(event, note);
}

follow("screenReader", "screenReaderChanged", AccessibilityInfo.isScreenReaderEnabled());
follow("stillness", "reduceMotionChanged", AccessibilityInfo.isReduceMotionEnabled());

export const usesScreenReader = () => on.screenReader;

/** Less movement: then nothing loops without end or sweeps over the screen. */
export const prefersStill = () => on.stillness;
