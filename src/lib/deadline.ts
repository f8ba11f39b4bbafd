import { ServiceError } from "./errors";

/** For any request that carries a few words and addresses. Photos may take as long as they keep moving. */
export const SENDING_MS = 30_000;
/** For the requests of a sign-out, which the member waits for. */
export const TEARDOWN_REQUEST_MS = 4000;

const starters = new WeakMap<AbortSignal, string>();

/** Notes which member began what the signal belongs to: its requests then go out as no other. */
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
 * Aborts `task` when it takes longer, and fails in words that a person may read. Null sets no deadline. The `caller`'s
 * own signal aborts it as well.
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

/** Stops waiting for `work`, which itself goes on. Its "timed out" is for logs: people read their screen's fallback. */
export async function withTimeout<T>(ms: number, work: Promise<T>) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("timed out")), ms);
  });
  return Promise.race([work, late]).finally(() => clearTimeout(timer));
}
