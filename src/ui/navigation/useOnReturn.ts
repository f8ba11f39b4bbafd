import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";

/** Runs whenever the screen comes back into view, but not when it opens. */
export function useOnReturn(run: () => void) {
  const inView = useIsFocused();
  const wasLeft = useRef(false);
  const again = useEffectEvent(run);
  useEffect(() => {
    if (inView && wasLeft.current) again();
    wasLeft.current = !inView;
  }, [inView]);
}
