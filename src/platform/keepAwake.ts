import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";
import { useEffect, useId } from "react";

/**
 * Keeps the display on while the component is mounted. Each component has its own tag, so that one can't release
 * another's lock.
 */
export function useKeepAwake() {
  const tag = useId();
  useEffect(() => {
    // A browser may refuse the lock, and releasing a tag that isn't active rejects.
    const held = activateKeepAwakeAsync(tag).catch(() => {});
    return () => void held.then(() => deactivateKeepAwake(tag)).catch(() => {});
  }, [tag]);
}
