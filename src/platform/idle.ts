const AT_LATEST_MS = 10_000;

/** Runs once nothing more important is to do. Returns what cancels it. */
export function whenIdle(run: () => void) {
  const id = requestIdleCallback(run, { timeout: AT_LATEST_MS });
  return () => cancelIdleCallback(id);
}
