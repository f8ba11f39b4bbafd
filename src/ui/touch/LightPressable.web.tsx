import { type MouseEvent, type PointerEvent, type ReactNode, useRef, useState } from "react";
import { type GestureResponderEvent, Pressable, type PressableStateCallbackType, StyleSheet } from "react-native";
import { LightView } from "../kit/LightView";
import type { LightPressableProps } from "./LightPressable";
import { movedBeyondSlop, type Point } from "./tap.rules";

/** A finger that only begins to scroll here is gone again by then. */
const LOOKS_PRESSED_MS = 50;

const PLAIN = /^(aria-.+|accessible|accessibilityHint|children|hitSlop|onPress|onTouch.+|role|style|tabIndex|testID)$/;

const isPlain = (props: LightPressableProps) =>
  typeof props.children !== "function" &&
  Object.entries(props).every(([name, value]) => value === undefined || PLAIN.test(name));

export const LightPressable = (props: LightPressableProps) =>
  isPlain(props) ? <TapBox {...props} /> : <Pressable {...props} />;

/** Not for a button within this one, nor in a sheet that it has opened. */
const isOwn = ({ target, currentTarget }: MouseEvent) => (target as Element).closest("[tabindex]") === currentTarget;

/** Dragging the mouse over words to copy them ends in a click too. */
function hasSelected({ currentTarget, detail: clicks }: MouseEvent) {
  const selection = getSelection();
  return clicks === 1 && selection?.type === "Range" && currentTarget.contains(selection.anchorNode);
}

const pointOf = ({ clientX: x, clientY: y }: MouseEvent) => ({ x, y });

/** So does dragging a page along. A key's click counts no clicks and has no point. */
const hasDragged = (event: MouseEvent, from: Point | undefined) =>
  event.detail > 0 && from !== undefined && movedBeyondSlop(from, pointOf(event));

/** React reports every prop of a phone's that reaches the DOM. */
const FOR_DOM = /^(aria-.+|onTouch.+|role|testID)$/;

const forDom = (props: object) => Object.fromEntries(Object.entries(props).filter(([name]) => FOR_DOM.test(name)));

function TapBox({ onPress, style, tabIndex = 0, children, ...props }: LightPressableProps) {
  const [pressed, setPressed] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const mouseDownAt = useRef<Point>(undefined);

  function release() {
    clearTimeout(timer.current);
    setPressed(false);
  }

  const forBrowser = {
    tabIndex,
    "aria-disabled": undefined, // it would disable the button, which then loses the keyboard
    onPointerDown(event: PointerEvent) {
      release();
      mouseDownAt.current = event.pointerType === "mouse" ? pointOf(event) : undefined;
      if (event.button === 0 && isOwn(event)) timer.current = setTimeout(() => setPressed(true), LOOKS_PRESSED_MS);
    },
    onPointerUp: release,
    onPointerLeave: release,
    onClick(event: MouseEvent) {
      if (!isOwn(event)) return;
      event.stopPropagation();
      if (hasSelected(event) || hasDragged(event, mouseDownAt.current)) return;
      onPress?.(event as unknown as GestureResponderEvent);
    },
  };
  const look = typeof style === "function" ? style({ pressed } as PressableStateCallbackType) : style;
  return (
    <LightView {...forDom(props)} {...forBrowser} style={[styles.box, look]}>
      {children as ReactNode}
    </LightView>
  );
}

const styles = StyleSheet.create({ box: { cursor: "pointer", touchAction: "manipulation" } as object });
