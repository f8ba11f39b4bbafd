import type { AccessibilityActionEvent, NativeSyntheticEvent } from "react-native";
import { isWeb } from "@/platform/device";

const ACTIONS = [{ name: "increment" }, { name: "decrement" }];
const MOVES: Record<string, number> = {
  increment: 1,
  ArrowRight: 1,
  ArrowUp: 1,
  decrement: -1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

type Options = { label: string; value: string | undefined; onMove: (by: number) => void };

/** Makes a View an adjustable element, whose value changes in steps by keyboard or screen reader. */
export function adjustable({ label, value, onMove }: Options) {
  const move = (action: string) => {
    const by = MOVES[action];
    if (by) onMove(by);
  };
  return {
    accessible: true,
    accessibilityRole: "adjustable",
    "aria-label": label,
    "aria-valuetext": value,
    accessibilityActions: ACTIONS,
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) => move(nativeEvent.actionName),
    ...(isWeb && {
      focusable: true,
      onKeyDown: ({ nativeEvent }: NativeSyntheticEvent<{ key: string }>) => move(nativeEvent.key),
    }),
  } as const;
}
