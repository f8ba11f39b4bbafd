export type Log = (message: string, detail?: unknown) => void;

/** Whoever reports something never fails by it: what goes wrong is logged, with the name of the call. */
export const neverFailing =
  (area: string, log: Log) =>
  <Args extends unknown[]>(name: string, run: (...args: Args) => void) =>
  (...args: Args) => {
    try {
      run(...args);
    } catch (error) {
      log(`${area} ${name} failed`, error);
    }
  };
