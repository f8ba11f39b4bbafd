import { BackHandler } from "react-native";

/** Android's back button: whatever `listener` answers true to goes no further. Returns the stop function. */
export function onBackButton(listener: () => boolean) {
  const handle = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => handle.remove();
}
