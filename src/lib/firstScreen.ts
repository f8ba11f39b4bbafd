// The first screen's requests go first: on a slow line, or where a phone sends few at a time, others would hold them up.

const waiting = new Set<() => void>();
let held = false;

/** At the start of the app. Whatever the first screen does, nothing waits longer than that. */
export function holdForFirstScreen(ms: number) {
  held = true;
  setTimeout(firstScreenShows, ms);
}

export function firstScreenShows() {
  held = false;
  for (const run of waiting) run();
  waiting.clear();
}

/** Runs at once, but during the start only when the first screen shows. Returns what cancels it. */
export function afterFirstScreen(run: () => void) {
  if (held) waiting.add(run);
  else run();
  return () => void waiting.delete(run);
}
