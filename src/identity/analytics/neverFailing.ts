export type Log = (message: string, detail?: unknown) => void;

/** Wraps analytics functions so that their errors are logged, with the function's name, and never reach the caller. */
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
