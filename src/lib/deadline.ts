import { ServiceError } from "./errors";

/**
 * The timeout for requests without files. Uploads use their own, which allows them to go on while they make progress.
 */
export const SENDING_MS = 30_000;
/** The timeout for the requests of a sign-out, which the member waits for. */
export const TEARDOWN_REQUEST_MS = 4000;

const starters = new WeakMap<AbortSignal, string>();

/**
 * Ties a signal to the member who started the action. Requests with this signal fail when another account is active.
 */
export function beganBy(signal: AbortSignal, memberId: string | null | undefined) {
  if (memberId) starters.set(signal, memberId);
  return signal;
}
export const starterOf = (signal?: AbortSignal | null) => (signal ? starters.get(signal) : undefined);

export class DeadlineError extends ServiceError {
  override name = "DeadlineError";
  constructor(ms: number) {
    super(`No answer within ${Math.round(ms / 1000)}s`);
  }
}

/**
 * Aborts `task` after `ms`, with an error message that can be shown to people. Null sets no deadline. The `caller`'s
 * signal aborts it too.
 */
export async function withDeadline<T>(
  ms: number | null,
  task: (signal: AbortSignal) => Promise<T>,
  caller?: AbortSignal,
) {
  if (ms === null) return task(caller ?? new AbortController().signal);
  const abort = new AbortController();
  beganBy(abort.signal, starterOf(caller));
  const callOff = () => abort.abort(caller?.reason);
  if (caller?.aborted) callOff();
  caller?.addEventListener("abort", callOff);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => {
      abort.abort();
      fail(new DeadlineError(ms));
    }, ms);
  });
  try {
    return await Promise.race([task(abort.signal), late]);
  } finally {
    clearTimeout(timer);
    caller?.removeEventListener("abort", callOff);
  }
}

/**
 * Stops waiting for `work` after `ms`, without aborting it. The error's "timed out" is for logs: screens show their own
 * message.
 */
export async function withTimeout<T>(ms: number, work: Promise<T>) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("timed out")), ms);
  });
  return Promise.race([work, late]).finally(() => clearTimeout(timer));
}
