import { useEffect, useRef } from "react";
import { isWeb } from "@/platform/device";
import { announce } from "@/platform/focus";

type Options = {
  /** Also what the component first shows, such as an error that appears with its own component. */
  atOnce?: boolean;
};

/**
 * A screen reader says these words whenever they change. What it returns belongs on the text that shows them: a browser
 * watches that text, while phones are told the words.
 */
export function useSpoken(words: string | null | undefined | false, { atOnce = false }: Options = {}) {
  const latest = useRef(atOnce ? undefined : words);
  useEffect(() => {
    if (words && words !== latest.current) announce(words);
    latest.current = words;
  }, [words]);
  return isWeb ? ({ "aria-live": "polite" } as const) : null;
}
