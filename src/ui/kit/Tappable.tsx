import { Pressable, type PressableProps } from "react-native";
import { isWeb } from "@/platform/device";
import { tap } from "@/platform/haptics";
import { dimOnPress } from "./pressed";

type Props = Omit<PressableProps, "onPress"> & {
  onPress?: () => void;
  /** What it began still runs. Disabled, it would lose the keyboard's focus: a browser only ignores its presses. */
  busy?: boolean;
  /** False where the press gives no haptic, or `onPress` gives it. */
  haptic?: boolean;
};

/** Whatever is pressed: it dims (unless `style` is a function), the finger feels it, then `onPress` runs. */
export function Tappable({ onPress, busy, haptic = true, style, ...props }: Props) {
  function press() {
    if (busy) return;
    if (haptic) tap();
    onPress?.();
  }

  return (
    <Pressable
      aria-busy={busy}
      {...props}
      disabled={props.disabled || (busy && !isWeb)}
      onPress={press}
      style={typeof style === "function" ? style : dimOnPress(style)}
    />
  );
}
