import type { KeyboardEvent } from "react";
import { Pressable, type PressableProps, type Role } from "react-native";
import { isWeb } from "@/platform/device";
import { tap } from "@/platform/haptics";

type Props = Omit<PressableProps, "onPress"> & {
  onPress?: () => void;
  /** What it began still runs. Disabled, it would lose the keyboard's focus: a browser only ignores its presses. */
  busy?: boolean;
};

/** A keyboard chooses these with the space bar, which in a browser presses only buttons. */
const CHOICES: (Role | undefined)[] = ["radio", "switch", "checkbox", "tab"];

/** Whatever is pressed: the finger feels it, then `onPress` runs. */
export function Tappable({ onPress, busy, ...props }: Props) {
  function press() {
    if (busy) return;
    tap();
    onPress?.();
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== " " || props.disabled || event.defaultPrevented) return; // the page may have pressed it
    event.preventDefault(); // the page would scroll
    if (!event.repeat) press();
  }

  return (
    <Pressable
      aria-busy={busy}
      {...props}
      disabled={props.disabled || (busy && !isWeb)}
      {...(isWeb && CHOICES.includes(props.role) && { onKeyDown })}
      onPress={press}
    />
  );
}
