/** Keeps a load from undoing the member's own changes, since the service may have processed it before them. */
export function createChangeGuard() {
  let started = 0;
  const running = new Set<Promise<unknown>>();

  return {
    /** Registers `work` as a change until it settles. */
    change<T>(work: Promise<T>) {
      started += 1;
      running.add(work);
      return work.finally(() => running.delete(work));
    },

    /** Resolves to a response that didn't overlap with any change, and repeats the request if necessary. */
    async load<T>(request: () => Promise<T>) {
      while (true) {
        while (running.size > 0) await Promise.allSettled(running);
        const seen = started;
        const response = await request();
        if (started === seen) return response;
      }
    },
  };
}
