import { router, useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import { onSessionChange } from "@/identity/auth";

/** Closes a screen after its sign-in. When the sign-in replaced another account, the app closes all screens itself. */
export function useClosing(close: () => void) {
  const navigation = useNavigation();
  const replaced = useRef(false);
  useEffect(
    () =>
      onSessionChange(({ user, prevSub }) => {
        replaced.current = !!user && !!prevSub;
      }),
    [],
  );
  return () => {
    if (navigation.isFocused() && !(replaced.current && router.canDismiss())) close();
  };
}
