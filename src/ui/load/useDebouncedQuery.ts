import { useEffect, useEffectEvent, useState } from "react";

/**
 * Asks a service about what a person types, once they pause. A later question cancels the one before, and "" asks
 * nothing. So that suggestions don't flicker, an answer stays until the next one has come: its `question` tells whether
 * it is still the current one.
 */
export function useDebouncedQuery<T>(
  question: string,
  ask: (question: string, signal: AbortSignal) => Promise<T>,
  pause: number,
) {
  const [answer, setAnswer] = useState<{ question: string; value: T }>();
  const onPause = useEffectEvent(ask);
  useEffect(() => {
    if (!question) return;
    const cancel = new AbortController();
    const { signal } = cancel;
    const show = (value: T) => {
      if (!signal.aborted) setAnswer({ question, value });
    };
    const timer = setTimeout(() => onPause(question, signal).then(show, () => {}), pause);
    return () => {
      clearTimeout(timer);
      cancel.abort();
    };
  }, [question, pause]);
  return [answer, setAnswer] as const;
}
