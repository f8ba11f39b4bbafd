/**
 * The browser's own Back takes a screen away without asking it. This stays, and tells `listener` instead; older
 * browsers can't. Returns the stop function.
 */
export function holdBrowserBack(listener: () => void) {
  const navigation: Navigation | undefined = window.navigation;

  function onMove(event: NavigateEvent) {
    const isBack =
      event.navigationType === "traverse" && event.destination.index < (navigation?.currentEntry?.index ?? 0);
    // The router goes back too, to keep the address in step.
    if (!isBack || !event.userInitiated || !event.cancelable) return;
    event.preventDefault();
    listener();
  }

  navigation?.addEventListener("navigate", onMove);
  return () => navigation?.removeEventListener("navigate", onMove);
}
