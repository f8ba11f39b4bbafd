/** These functions run in the page, each by itself. */

export type Thing = { name: string; tag: string; x: number; y: number };

/** What a finger can press now, and where: each has a name of its own. */
export function reachable(): Thing[] {
  const times = new Map<string, number>();
  const things: Thing[] = [];
  for (const element of document.querySelectorAll("a[href], button, input, textarea, [tabindex='0']")) {
    const { left, top, width, height } = element.getBoundingClientRect();
    // Part of it may lie under something else.
    const free = [0.5, 0.05, 0.95]
      .flatMap((across) => [0.5, 0.1, 0.9].map((down) => ({ x: left + width * across, y: top + height * down })))
      .find(({ x, y }) => element.contains(document.elementFromPoint(x, y)));
    if (!free || element.ariaDisabled === "true") continue;
    const words = element.ariaLabel || element.getAttribute("placeholder") || element.textContent || element.tagName;
    const label = words.trim().slice(0, 40);
    const time = (times.get(label) ?? 0) + 1;
    times.set(label, time);
    things.push({ name: time > 1 ? `${label} (${time})` : label, tag: element.tagName, ...free });
  }
  return things;
}

/** Lets the app give up after 4 s what it otherwise gives 10 s to 2 minutes: still longer than a slow response takes. */
export function shortenLimits() {
  const shorter = (ms = 0) => (ms >= 10_000 && ms <= 120_000 ? 4000 : ms);
  const { setTimeout, AbortSignal } = globalThis;
  const timeout = AbortSignal.timeout.bind(AbortSignal);
  globalThis.setTimeout = ((run: TimerHandler, ms?: number, ...given: unknown[]) =>
    setTimeout(run, shorter(ms), ...given)) as typeof setTimeout;
  AbortSignal.timeout = (ms) => timeout(shorter(ms));
}

/** Reports whatever has been shown as loading, and each control that has been busy, for more than ten seconds. */
export function watchWaiting() {
  const since = new Map<Element, number>();
  const isSeen = (element: Element) => {
    const { left, top, right, bottom } = element.getBoundingClientRect();
    const y = (Math.max(top, 0) + Math.min(bottom, innerHeight)) / 2;
    const hit = document.elementFromPoint((left + right) / 2, y);
    return (
      !!hit && (element.contains(hit) || hit.contains(element)) && element.checkVisibility({ opacityProperty: true })
    );
  };
  /** "SAVING…" on a button that can't be pressed. */
  const isBusy = (element: Element) =>
    element.ariaBusy === "true" || (element.ariaDisabled === "true" && !!element.textContent?.trim().endsWith("…"));
  const isMoving = (element: Element) =>
    isBusy(element) || element.getAnimations({ subtree: true }).some(({ playState }) => playState === "running");

  setInterval(() => {
    const found = document.querySelectorAll("[aria-busy=true], [role=progressbar]:not([aria-valuenow])");
    const controls = [...document.querySelectorAll("button[aria-disabled=true]")].filter(isBusy);
    const waiting = new Set([...found, ...controls].filter((element) => isSeen(element) && isMoving(element)));
    for (const element of since.keys()) if (!waiting.has(element)) since.delete(element);
    for (const element of waiting) {
      const start = since.get(element) ?? Date.now();
      const late = Date.now() - start > 10_000;
      const what = element.tagName === "BUTTON" ? "Busy" : "Loading";
      if (late) console.error(`${what} for more than 10 s on ${location.pathname}: ${element.outerHTML.slice(0, 120)}`);
      since.set(element, late ? Number.POSITIVE_INFINITY : start);
    }
  }, 500);
}

/** Reports a screen that has broken, and a missing value that was put into a text. */
export function watchWords() {
  const wrong = /\b(undefined|null|NaN|Invalid Date)\b|\[object |screen (broke|hit a)/;
  setInterval(() => {
    // Every `Text` is an element with this attribute.
    for (const { textContent } of document.querySelectorAll("[dir=auto]"))
      if (wrong.test(textContent)) console.error(`“${textContent.slice(0, 120)}” is shown on ${location.pathname}`);
  }, 1000);
}
