/** A value whose listeners hear of every `publish`, also of an unchanged one, inside that call. */
export function createSignal<T>(initial: T) {
  const listeners = new Set<(value: T) => void>();
  let value = initial;
  return {
    get: () => value,
    publish(next: T) {
      value = next;
      for (const listener of listeners) listener(next);
    },
    /** Tells nobody. */
    reset() {
      value = initial;
    },
    on(listener: (value: T) => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
