import { Pressable, type PressableProps } from "react-native";
import { isWeb } from "@/platform/device";
import { tap } from "@/platform/haptics";
import { GuardedPressable } from "../touch/GuardedPressable";
import { dimOnPress } from "./pressed";

type Props = Omit<PressableProps, "onPress"> & {
  onPress?: () => void;
  /** What it began still runs. Disabled, it would lose the keyboard's focus: a browser only ignores its presses. */
  busy?: boolean;
  /** False where the press gives no haptic, or `onPress` gives it. */
  haptic?: boolean;
  /** Ignores a finger that moved, or that stopped a scrolling list. */
  guarded?: boolean;
};

/** Whatever is pressed: it dims (unless `style` is a function), the finger feels it, then `onPress` runs. */
export function Tappable({ onPress, busy, haptic = true, guarded = false, style, ...props }: Props) {
  function press() {
    if (busy) return;
    if (haptic) tap();
    onPress?.();
  }

  const Pressed = guarded ? GuardedPressable : Pressable;
  return (
    <Pressed
      aria-busy={busy}
      {...props}
      disabled={props.disabled || (busy && !isWeb)}
      onPress={press}
      style={typeof style === "function" ? style : dimOnPress(style)}
    />
  );
}
