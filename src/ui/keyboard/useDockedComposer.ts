import { HeaderHeightContext } from "expo-router/react-navigation";
import { use } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isIos } from "@/platform/device";

/** The gap between an input bar and the system's navigation bar. */
const COMPOSER_GAP = 8;

/**
 * Keeps an input bar at the bottom of a screen above the keyboard. Spread `avoid` onto the screen's
 * KeyboardAvoidingView and `pad` into the bar's style. On Android `AboveKeyboard` does this for the whole app.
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
