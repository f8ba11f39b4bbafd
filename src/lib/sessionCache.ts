/** One held value. A load takes a ticket before it starts, so that what a `clear` has overtaken is never stored. */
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
