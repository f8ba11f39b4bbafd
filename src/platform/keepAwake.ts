import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";
import { useEffect, useId } from "react";

/** Keeps the display on while the component is mounted. Each has its own tag, so one can't release another's hold. */
export function useKeepAwake() {
  const tag = useId();
  useEffect(() => {
    // A browser may refuse the hold, and releasing a tag that isn't held rejects.
    const held = activateKeepAwakeAsync(tag).catch(() => {});
    return () => void held.then(() => deactivateKeepAwake(tag)).catch(() => {});
  }, [tag]);
}
