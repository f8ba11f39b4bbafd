import { BackHandler } from "react-native";

/**
 * Handles Android's back button: when `listener` returns true, the default action is skipped. Returns a function that
 * removes the listener.
 */
export function onBackButton(listener: () => boolean) {
  const handle = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => handle.remove();
}
