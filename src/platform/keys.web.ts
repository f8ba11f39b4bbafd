/** The keys that press each kind of control. react-native-web supports Space only on buttons. */
const PRESSED_BY: Record<string, string | undefined> = {
  link: "Enter", // browsers follow links by key only if they have an `href`
  checkbox: " ",
  radio: " ",
  switch: " ",
  tab: " ",
};

function press(event: KeyboardEvent) {
  const { target, key, repeat } = event;
  if (!(target instanceof HTMLElement) || target.hasAttribute("href")) return;
  if (PRESSED_BY[target.getAttribute("role") ?? ""] !== key) return;
  event.preventDefault();
  if (!repeat) target.click();
}

/** Makes all pressables usable by keyboard. Returns a function that removes the listener. */
export function answerKeys() {
  document.addEventListener("keydown", press, true);
  return () => document.removeEventListener("keydown", press, true);
}
