import { useEffect, useRef } from "react";
import { type FocusEvent, Keyboard, type ScrollView, TextInput, type View } from "react-native";
import { isWeb } from "@/platform/device";

/** Room for the field's own name. */
const ABOVE = 36;

/** Buttons and switches take the focus too. */
const isTextField = (target: FocusEvent["target"]) =>
  isWeb
    ? (target as unknown as Element).matches("textarea, input:not([type=checkbox], [type=radio])")
    : TextInput.State.currentlyFocusedInput() !== null;

/**
 * Scrolls the field that one types in to the top, so that on a small phone what it answers stands between it and the
 * keyboard. `scroll` is for the scroll view, the rest for the one view inside it.
 */
export function useFieldOnTop() {
  const scroll = useRef<ScrollView>(null);
  const ref = useRef<View>(null);
  const field = useRef<FocusEvent["target"]>(null);

  const lift = () => {
    if (!ref.current) return;
    field.current?.measureLayout(ref.current, (_, y) => scroll.current?.scrollTo({ y: Math.max(0, y - ABOVE) }));
  };

  useEffect(() => {
    const handle = Keyboard.addListener("keyboardDidShow", lift);
    return () => handle.remove();
  });

  const onFocus = ({ target }: FocusEvent) => {
    field.current = isTextField(target) ? target : null;
    if (isWeb || Keyboard.isVisible()) lift(); // else once there is room to scroll
  };
  return { scroll, ref, onFocus };
}
