import { HeaderHeightContext } from "expo-router/react-navigation";
import { use } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isIos } from "@/platform/device";

/** Below an input bar at the bottom of a screen, above what the system has there. */
const COMPOSER_GAP = 8;

/**
 * Keeps such a bar above the keyboard: `avoid` is for the screen's KeyboardAvoidingView, `pad` for the bar. On
 * Android the root's `AboveKeyboard` does it.
 */
export function useDockedComposer(gap = COMPOSER_GAP) {
  const headerHeight = use(HeaderHeightContext) ?? 0;
  const inset = Math.max(0, useSafeAreaInsets().bottom);
  return {
    avoid: isIos
      ? { behavior: "padding" as const, keyboardVerticalOffset: headerHeight - inset }
      : { behavior: undefined, keyboardVerticalOffset: 0 },
    pad: { paddingBottom: gap + inset },
  };
}
