/** By then a screen is drawn. */
const DRAWN_MS = 350;
const KEPT = 20;

/** Where the keyboard was on the screens that were left, the latest last. */
let places: WeakRef<HTMLElement>[] = [];
/** Where it last was on this screen. */
let place: WeakRef<HTMLElement> | undefined;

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

/** They go on where they last were on the screen that shows, or at its title. */
function goOn() {
  if (!isLost()) return;
  const last = [...places, place].map((one) => one?.deref()).findLast(shows);
  if (last) last.focus({ preventScroll: true });
  else focusTitle();
}

/** Returns what is called when the screen is left. */
export function arriveAtScreen() {
  const note = ({ target }: FocusEvent) => {
    // No field: it would call up a phone's keyboard on the way back.
    if (target instanceof HTMLElement && target.matches(":is(button, [role=link]):not([aria-modal] *)")) {
      place = new WeakRef(target);
    }
  };
  document.addEventListener("focusin", note);

  const timer = setInterval(() => {
    if (!isCovered()) clearInterval(timer);
    goOn();
  }, DRAWN_MS);

  return () => {
    clearInterval(timer);
    document.removeEventListener("focusin", note);
    if (place) places = [...places, place].slice(-KEPT);
    place = undefined;
  };
}

/** A browser's window takes the keyboard and is read by its name. */
export function arriveInWindow(_title: unknown) {}

/** A window gives the keyboard back to what opened it. If that stood in another window, it is gone by now. */
export const leaveWindow = () => void setTimeout(goOn);

/** Screen readers say a window's name as it opens. */
export const titleIn = (content: unknown): string | undefined =>
  (content as HTMLElement | null)?.querySelector("[role=heading]")?.textContent ?? undefined;
