/** A value whose listeners are called synchronously by every `publish`, even when the value hasn't changed. */
export function createSignal<T>(initial: T) {
  const listeners = new Set<(value: T) => void>();
  let value = initial;
  return {
    get: () => value,
    publish(next: T) {
      value = next;
      for (const listener of listeners) listener(next);
    },
    /** Restores the initial value without calling the listeners. */
    reset() {
      value = initial;
    },
    on(listener: (value: T) => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
