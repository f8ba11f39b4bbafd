import { useEffect, useEffectEvent, useState } from "react";

/**
 * Sends a query while a person types, once they pause. A new question cancels the previous request; "" sends none. The
 * last answer stays until the next one arrives, so that suggestions don't flicker: compare its `question` to see
 * whether it is current.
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
