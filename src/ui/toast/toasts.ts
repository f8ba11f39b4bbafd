import { Animated } from "react-native";
import { createStore } from "@/lib/store";
import { usesScreenReader } from "@/platform/assistance";
import { nativeDriver } from "@/platform/device";
import { dropKeyed, enqueueToast, nextToast, type ToastAction, type ToastItem } from "./queue.rules";

export type ToastOptions = {
  /** A toast of the same key is replaced, and can be dismissed. */
  key?: string;
  action?: ToastAction;
};

const SHOWN_MS = 2600;
/** For a toast with an action, or with more than two lines to read. */
const SHOWN_LONGER_MS = 4500;
export const TOAST_GAP_MS = 150;

const RISE = { toValue: 1, speed: 18, bounciness: 6, useNativeDriver: nativeDriver };
const FADE = { toValue: 0, duration: 220, useNativeDriver: nativeDriver };

/** Shows one toast at a time and lets the others wait. */
export function createToasts() {
  const drawn = createStore<ToastItem | null>(null);
  const progress = new Animated.Value(0);
  let current: ToastItem | null = null; // none as soon as it fades
  let waiting: ToastItem[] = [];
  let longWords: string | undefined;
  /** Its time is over, but a screen reader's user may still be on the way to its action. */
  let isHeld = false;
  let hideTimer: ReturnType<typeof setTimeout> | undefined;
  let gapTimer: ReturnType<typeof setTimeout> | undefined;

  function stop() {
    clearTimeout(hideTimer);
    clearTimeout(gapTimer);
    gapTimer = undefined;
  }

  function present(item: ToastItem) {
    stop();
    current = item;
    drawn.set(item);
    // The window that draws it may go on the way, which ends the movement: the next one draws it on.
    Animated.spring(progress, RISE).start(({ finished }) => {
      if (!finished && current === item) progress.setValue(1);
    });
    hideLater(item);
  }

  function hideLater({ action, msg }: ToastItem) {
    clearTimeout(hideTimer);
    isHeld = false;
    function end() {
      isHeld = !!action && usesScreenReader() && waiting.length === 0;
      if (!isHeld) hide();
    }
    hideTimer = setTimeout(end, action || msg === longWords ? SHOWN_LONGER_MS : SHOWN_MS);
  }

  /** Only once it is drawn can a toast tell that its words take more than two lines. */
  function noteLong(item: ToastItem) {
    if (item !== current || item.msg === longWords) return;
    longWords = item.msg;
    hideLater(item);
  }

  function hide() {
    current = null;
    isHeld = false;
    clearTimeout(hideTimer);
    Animated.timing(progress, FADE).start(() => {
      if (current) return;
      drawn.set(null);
      if (waiting.length > 0) gapTimer ??= setTimeout(showNext, TOAST_GAP_MS);
    });
  }

  function showNext() {
    gapTimer = undefined;
    if (current) return;
    const { next, rest } = nextToast(waiting);
    waiting = rest;
    if (next) present(next);
  }

  function toast(msg: string, kind = "success", { key, action }: ToastOptions = {}) {
    const kept = action?.label ? action : null;
    const item = { msg, kind, key: key || null, action: kept, actionLabel: kept?.label ?? null };
    const decision = enqueueToast(current, waiting, item);
    waiting = decision.waiting;
    const again = decision.action === "duplicate" && current && waiting.length === 0;
    if (again || decision.action === "show" || decision.action === "replace") present(item);
    else if (isHeld) hide();
  }

  function dismiss(key: string) {
    if (!key) return;
    waiting = dropKeyed(waiting, key);
    if (current?.key === key) hide();
  }

  return { drawn, progress, toast, dismiss, hide, noteLong, stop };
}

export type Toasts = ReturnType<typeof createToasts>;
