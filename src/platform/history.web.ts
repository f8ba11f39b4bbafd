const ignore = () => {};

/**
 * The router goes back by a number of steps. While the browser's own Back is still on its way, the two add up and lead
 * out of the app. So the steps become the entry that they mean now, where the browser can name it.
 */
export function keepBackInApp() {
  // Older browsers know no entries, nor does a page in a sealed frame.
  if (!window.navigation?.currentEntry) return;
  history.go = (steps = 0) => {
    if (!steps) return location.reload();
    const entry = navigation.entries()[(navigation.currentEntry?.index ?? 0) + steps];
    if (!entry) return;
    const { committed, finished } = navigation.traverseTo(entry.key);
    for (const overtaken of [committed, finished]) overtaken?.catch(ignore);
  };
}
