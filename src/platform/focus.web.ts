/** By then a screen is drawn. */
const DRAWN_MS = 350;
const KEPT = 20;

/** Where the keyboard was on the screens that were left, the latest last. */
let places: WeakRef<HTMLElement>[] = [];

const shows = (element: Element | null | undefined): element is HTMLElement =>
  !!element?.getClientRects().length && !element.closest("[inert], [aria-hidden=true]");

/** A sheet, a question or the drawer looks after the keyboard itself. */
const isCovered = () => !!document.querySelector("[aria-modal]");

const isLost = () => !isCovered() && (document.activeElement === document.body || !shows(document.activeElement));

function focusTitle() {
  const title = [...document.querySelectorAll("[role=heading]")].find(shows);
  if (!title) return;
  title.tabIndex = -1;
  title.focus({ preventScroll: true });
}

/** In a browser, `role="alert"` speaks. */
export function announce(_words: string) {}

/** What was pressed has gone with its step: keyboard and screen reader go on at the new title. */
export function arriveAtStep(_title: string) {
  if (isLost()) focusTitle();
}

/** They go on where they left this screen, or at its title. Returns what is called when it is left. */
export function arriveAtScreen() {
  let place: HTMLElement | undefined;
  const note = ({ target }: FocusEvent) => {
    // No field: it would call up a phone's keyboard on the way back.
    if (target instanceof HTMLElement && target.matches(":is(button, [role=link]):not([aria-modal] *)")) place = target;
  };
  document.addEventListener("focusin", note);

  const timer = setInterval(() => {
    if (!isCovered()) clearInterval(timer);
    if (!isLost()) return;
    const left = places.map((one) => one.deref()).findLast(shows);
    if (left) left.focus({ preventScroll: true });
    else focusTitle();
  }, DRAWN_MS);

  return () => {
    clearInterval(timer);
    document.removeEventListener("focusin", note);
    if (place) places = [...places, new WeakRef(place)].slice(-KEPT);
  };
}
