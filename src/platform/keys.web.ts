/** The key that presses each kind of control. The toolkit leaves these out: it knows Space on buttons only. */
const PRESSED_BY: Record<string, string | undefined> = {
  link: "Enter", // the browser follows only links with an address, and ours have none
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

/** Lets a keyboard press what a finger can. Returns the stop function. */
export function answerKeys() {
  document.addEventListener("keydown", press, true);
  return () => document.removeEventListener("keydown", press, true);
}
