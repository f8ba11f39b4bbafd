import { Pressable, type PressableProps } from "react-native";
import { isWeb } from "@/platform/device";
import { tap } from "@/platform/haptics";

type Props = Omit<PressableProps, "onPress"> & {
  onPress?: () => void;
  /** What it began still runs. Disabled, it would lose the keyboard's focus: a browser only ignores its presses. */
  busy?: boolean;
};

/** Whatever is pressed: the finger feels it, then `onPress` runs. */
export function Tappable({ onPress, busy, ...props }: Props) {
  function press() {
    if (busy) return;
    tap();
    onPress?.();
  }

  return <Pressable aria-busy={busy} {...props} disabled={props.disabled || (busy && !isWeb)} onPress={press} />;
}
