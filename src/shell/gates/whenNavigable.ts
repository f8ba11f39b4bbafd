import type { useNavigationContainerRef } from "expo-router";

export type Navigation = ReturnType<typeof useNavigationContainerRef>;

/** How long after an account change to look what awaits the member. */
export const SETTLED_MS = 1500;

const RETRY_MS = 50;

/** Runs once the navigator is mounted, which waits for the font. After `signal` has aborted, it doesn't run. */
export function whenNavigable(navigation: Navigation, run: () => void, signal?: AbortSignal) {
  if (signal?.aborted) return;
  if (navigation.isReady()) run();
  else setTimeout(whenNavigable, RETRY_MS, navigation, run, signal);
}
