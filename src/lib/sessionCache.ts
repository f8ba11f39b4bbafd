/** A cache for a single value. Take a ticket before loading: `fill` ignores it if the cache was cleared since. */
export function createSessionCache<T>() {
  let held: T | undefined;
  let generation = 0;
  return {
    get: () => held,
    ticket: () => generation,
    fill(ticket: number, value: T) {
      if (ticket === generation) held = value;
      return ticket === generation;
    },
    clear() {
      held = undefined;
      generation++;
    },
  };
}
