import { Animated } from "react-native";
import { prefersStill } from "@/platform/assistance";
import { nativeDriver } from "@/platform/device";
import { tap } from "@/platform/haptics";
import { touchClaimed, touchIdOf } from "./claims";
import { createOuterDrag } from "./outerDrag";
import { dragPosition, pagerDecision, settlePage } from "./pager.rules";

const SPRING = { damping: 28, stiffness: 260, mass: 0.9, overshootClamping: true, useNativeDriver: nativeDriver };

type Owner = {
  count: () => number;
  /** Returns the current page, or the one that the animation is heading for. */
  page: () => number;
  onGrab: () => void;
  onDrag?: (from: number, dx: number) => void;
  /** Called on release: the owner makes this its page and animates to it. */
  onSettle: (page: number, vx: number) => void;
};

/** The position, in pages, of pages side by side that follow the finger. */
export function createPager({ count, page, onGrab, onDrag, onSettle }: Owner) {
  const position = new Animated.Value(page());
  let width = 0;
  let touch: number | undefined;
  let failed = false;
  /** The position at which the drag began, and its current one. */
  let drag = { from: 0, start: 0, at: 0 };

  const { panHandlers } = createOuterDrag({
    onStartShouldSetPanResponderCapture(event) {
      failed = false;
      touch = touchIdOf(event);
      return false;
    },
    onMoveShouldSetPanResponder(_, { dx, dy }) {
      if (count() < 2 || failed || touchClaimed(touch)) return false;
      const decision = pagerDecision(dx, dy);
      failed = decision === "fail";
      return decision === "claim";
    },
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant() {
      drag = { from: page(), start: page(), at: page() };
      onGrab();
      position.stopAnimation((value) => {
        if (Number.isFinite(value)) drag.start = value;
      });
    },
    onPanResponderMove(_, { dx }) {
      drag.at = dragPosition(drag.start, dx, width, count());
      position.setValue(drag.at);
      onDrag?.(drag.from, dx);
    },
    onPanResponderRelease(_, { vx }) {
      const target = settlePage(drag.at, vx, drag.from, count());
      if (target !== drag.from) tap();
      onSettle(target, vx);
    },
    onPanResponderTerminate: () => onSettle(drag.from, 0),
  });

  return {
    position,
    panHandlers,
    setWidth(measured: number) {
      width = measured;
    },
    springTo(toValue: number, vx: number, onRest: () => void) {
      if (prefersStill()) {
        position.setValue(toValue);
        return onRest();
      }
      const velocity = width > 0 ? (-vx * 1000) / width : 0;
      Animated.spring(position, { ...SPRING, toValue, velocity }).start(({ finished }) => finished && onRest());
    },
    jumpTo(target: number) {
      position.stopAnimation();
      position.setValue(target);
    },
  };
}
