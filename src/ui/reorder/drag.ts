import { Animated, type ScrollView, type View } from "react-native";
import { createStore } from "@/lib/store";
import { isWeb } from "@/platform/device";
import { tap } from "@/platform/haptics";
import { autoScrollStep, clampScroll, dragTarget } from "./drag.rules";

type Rows = { count: number; rowHeight: number; onMove: (from: number, to: number) => void };

export type Drag = ReturnType<typeof createDrag>;

/** The drag gesture of a list. Only `held` causes renders, and it changes only when the drop target does. */
export function createDrag() {
  const held = createStore<{ from: number; to: number } | null>(null);
  const offset = new Animated.Value(0, { useNativeDriver: !isWeb });
  const list = { top: 0, height: 0, contentHeight: 0, scroll: 0 };
  const finger = { y: 0, dy: 0, startScroll: 0 };
  let rows: Rows = { count: 0, rowHeight: 0, onMove: () => {} };
  let container: View | null = null;
  let scroller: ScrollView | null = null;
  let frame = 0;

  function follow() {
    const now = held.get();
    if (!now) return;
    const travel = finger.dy + list.scroll - finger.startScroll;
    offset.setValue(travel);
    const to = dragTarget(now.from, travel, rows.rowHeight, rows.count);
    if (to === now.to) return;
    tap();
    held.set({ from: now.from, to });
  }

  function scrollNearEdges() {
    if (!held.get()) return;
    const step = autoScrollStep(finger.y, list.top, list.top + list.height);
    const y = clampScroll(list.scroll, step, list.contentHeight - list.height);
    if (step !== 0 && y !== list.scroll) {
      list.scroll = y;
      scroller?.scrollTo({ y, animated: false });
      follow();
    }
    frame = requestAnimationFrame(scrollNearEdges);
  }

  const stopFrames = () => cancelAnimationFrame(frame);

  return {
    held,
    offset,
    stopFrames,
    setRows(latest: Rows) {
      rows = latest;
    },
    setContainer(view: View | null) {
      container = view;
    },
    setScroller(view: ScrollView | null) {
      scroller = view;
    },
    measured(changes: Partial<typeof list>) {
      Object.assign(list, changes);
    },
    start(index: number, y: number) {
      container?.measureInWindow((_x, top, _width, height) => Object.assign(list, { top, height }));
      Object.assign(finger, { y, dy: 0, startScroll: list.scroll });
      offset.setValue(0);
      tap();
      held.set({ from: index, to: index });
      stopFrames();
      frame = requestAnimationFrame(scrollNearEdges);
    },
    move(dy: number, y: number) {
      Object.assign(finger, { dy, y });
      follow();
    },
    end() {
      stopFrames();
      const last = held.get();
      offset.setValue(0);
      held.set(null);
      if (last && last.from !== last.to) rows.onMove(last.from, last.to);
    },
  };
}
