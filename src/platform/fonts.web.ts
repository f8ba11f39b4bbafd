import { useLayoutEffect, useSyncExternalStore } from "react";

/** In a browser, a bundled font file is its URL. */
export function addFont(family: string, file: number) {
  // Pages are also rendered at build time, where `FontFace` doesn't exist.
  if (typeof FontFace !== "undefined") document.fonts.add(new FontFace(family, `url("${file}")`, { display: "block" }));
}

const never = () => () => {};

/**
 * The page's HTML already preloads the font, and browsers hide text until it is there, so there is nothing to wait for.
 * It still returns false at first: the first render must match the HTML rendered at build time, which knows neither
 * theme nor member.
 */
export function useFont(family: string, file: number) {
  useLayoutEffect(() => addFont(family, file), [family, file]);
  return useSyncExternalStore(
    never,
    () => true,
    () => false,
  );
}
