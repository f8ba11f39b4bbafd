import { useEffect, useRef } from "react";
import { type FocusEvent, Keyboard, type ScrollView, TextInput, type View } from "react-native";
import { isWeb } from "@/platform/device";

/** Room for the field's label. */
const ABOVE = 36;

/** Ignores buttons and switches, which get focus events too. */
const isTextField = (target: FocusEvent["target"]) =>
  isWeb
    ? (target as unknown as Element).matches("textarea, input:not([type=checkbox], [type=radio])")
    : TextInput.State.currentlyFocusedInput() !== null;

/**
 * Scrolls the focused text field to the top, so that on small phones its results fit between the field and the
 * keyboard. `scroll` is the scroll view's ref; spread the rest onto its only child.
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
    if (isWeb || Keyboard.isVisible()) lift(); // otherwise `keyboardDidShow` scrolls, since there is no room before
  };
  return { scroll, ref, onFocus };
}
