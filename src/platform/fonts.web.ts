import { useLayoutEffect, useSyncExternalStore } from "react";

/** In a browser, a font that came with the app is its address. */
export function addFont(family: string, file: number) {
  // Pages are also drawn ahead, where there is no browser.
  if (typeof FontFace !== "undefined") document.fonts.add(new FontFace(family, `url("${file}")`, { display: "block" }));
}

const never = () => () => {};

/**
 * The page has asked for the file long before, and a browser holds text back until its font is there. Never true at
 * first: the pages that were drawn ahead know neither theme nor member, and the first draw must match them.
 */
export function useFont(family: string, file: number) {
  useLayoutEffect(() => addFont(family, file), [family, file]);
  return useSyncExternalStore(
    never,
    () => true,
    () => false,
  );
}
