import { memberStore } from "./memberCache";

/** Counts a member's changes to something, so that a list loaded before can load again: `usePull(load, changes)`. */
export function changeCount() {
  const store = memberStore(0);
  return {
    ...store,
    /** Also counts a failed request, since the service may have carried it out. */
    during: <T>(request: Promise<T>) => request.finally(() => store.set(store.get() + 1)),
  };
}
