const ignore = () => {};

/**
 * The router goes back by a number of steps. If the browser's own Back is still running, both add up and leave the app.
 * This replaces the steps by the history entry that they refer to, where the browser supports that.
 */
export function keepBackInApp() {
  // Older browsers and sandboxed frames don't support `navigation`.
  if (!window.navigation?.currentEntry) return;
  history.go = (steps = 0) => {
    if (!steps) return location.reload();
    const entry = navigation.entries()[(navigation.currentEntry?.index ?? 0) + steps];
    if (!entry) return;
    const { committed, finished } = navigation.traverseTo(entry.key);
    for (const overtaken of [committed, finished]) overtaken?.catch(ignore);
  };
}
