import { useEffect, useRef } from "react";
import { isWeb } from "@/platform/device";
import { announce } from "@/platform/focus";

type Options = {
  /** Also announces the initial text, such as an error that appears together with its component. */
  atOnce?: boolean;
};

/**
 * Makes screen readers announce a text whenever it changes. Spread the result onto the element that shows it: browsers
 * watch that element, while phones get an announcement.
 */
export function useSpoken(words: string | null | undefined | false, { atOnce = false }: Options = {}) {
  const latest = useRef(atOnce ? undefined : words);
  useEffect(() => {
    if (words && words !== latest.current) announce(words);
    latest.current = words;
  }, [words]);
  return isWeb ? ({ "aria-live": "polite" } as const) : null;
}
