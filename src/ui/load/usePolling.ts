import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from "react";
import { withDeadline } from "@/lib/deadline";
import { isActive, onAppState } from "@/platform/appState";
import { PATIENCE_MS } from "./useLoad";

type Options = {
  enabled?: boolean;
  /** Polls at once on mount, for screens without a load of their own. */
  immediate?: boolean;
};

/**
 * Calls `poll` while the screen has the focus and the app is active: `ms` after the previous call has ended, and at
 * once when the screen or the app comes back. Calls never overlap, and a hanging one is aborted. Failures are ignored.
 */
export function usePolling(
  poll: (signal: AbortSignal) => Promise<unknown>,
  ms: number,
  { enabled = true, immediate = false }: Options = {},
) {
  const focused = useIsFocused();
  const active = useSyncExternalStore(onAppState, isActive, isActive);
  const visible = focused && active;
  const running = useRef<Promise<unknown>>(undefined);
  const due = useRef(immediate);

  const pollOnce = useEffectEvent(() => {
    if (!running.current)
      running.current = withDeadline(PATIENCE_MS, poll)
        .catch(() => {})
        .then(() => {
          running.current = undefined;
        });
    return running.current;
  });

  useEffect(() => {
    if (!visible) due.current = true;
    if (!visible || !enabled) return;

    let stopped = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    async function tick() {
      await pollOnce();
      if (!stopped) timer = setTimeout(tick, ms);
    }
    if (due.current) void tick();
    else timer = setTimeout(tick, ms);
    due.current = false;
    return () => {
      stopped = true;
      clearTimeout(timer);
    };
  }, [visible, enabled, ms]);
}
