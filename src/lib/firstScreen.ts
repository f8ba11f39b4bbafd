// Delays other requests until the first screen has loaded: on a slow connection, or where a phone limits parallel
// requests, they would slow it down.

const waiting = new Set<() => void>();
let held = false;

/** Called at the start of the app. After `ms`, waiting tasks run even if the first screen hasn't loaded. */
export function holdForFirstScreen(ms: number) {
  held = true;
  setTimeout(firstScreenShows, ms);
}

export function firstScreenShows() {
  held = false;
  for (const run of waiting) run();
  waiting.clear();
}

/** Runs a task at once, or during the start, when the first screen has loaded. Returns a function that cancels it. */
export function afterFirstScreen(run: () => void) {
  if (held) waiting.add(run);
  else run();
  return () => void waiting.delete(run);
}
