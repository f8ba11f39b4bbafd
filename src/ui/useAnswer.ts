import { useEffect, useEffectEvent, useState } from "react";

/**
 * Asks a service about what a person types, once they pause. An answer that a later question has overtaken is dropped;
 * the last one stays until the next comes, so that suggestions don't flicker: compare its `question`. "" asks nothing.
 */
export function useAnswer<T>(question: string, ask: (question: string) => Promise<T>, pause: number) {
  const [answer, setAnswer] = useState<{ question: string; value: T }>();
  const onPause = useEffectEvent(ask);
  useEffect(() => {
    if (!question) return;
    let latest = true;
    const timer = setTimeout(async () => {
      const value = await onPause(question);
      if (latest) setAnswer({ question, value });
    }, pause);
    return () => {
      latest = false;
      clearTimeout(timer);
    };
  }, [question, pause]);
  return [answer, setAnswer] as const;
}
