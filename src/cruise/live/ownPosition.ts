// The member's last position in the lobbies service, which shows it to others for up to eight minutes.
import { activeSub, getIdTokenFor } from "@/identity/auth";
import { TEARDOWN_REQUEST_MS, withTimeout } from "@/lib/deadline";
import { retryMayHelp, ServiceError } from "@/lib/errors";
import { joinLeave } from "@/lib/leave";
import { clearBackgroundPosition, postBackgroundPosition } from "@/services/cruise/lobbies";
import { NO_JSON } from "@/services/request";
import { reconnectDelay } from "./drivers.rules";

/** How long a withdrawal waits for positions that are still being sent before it aborts them. */
const GRACE_MS = 1500;
/** An aborted position may still reach the service until then. */
const LATE_MS = 5000;
/** After this time, the service forgets a position by itself. */
const KEPT_MS = 480_000;

/** The positions that are still being sent, each with a function that aborts it. */
const onTheirWay = new Map<Promise<unknown>, () => void>();
/** Counts the positions that were sent. A withdrawal is valid until the next one. */
let shown = 0;
let withdrawal: { of: number; done: Promise<void> } | null = null;

export function notePositionShown() {
  shown += 1;
}

/**
 * Registers a position that is being sent. `arrival` settles once the service has processed it: a position that arrives
 * after a withdrawal would undo that.
 */
export function awaitPosition(arrival: Promise<unknown>, callOff = () => {}) {
  const settled = () => void onTheirWay.delete(arrival);
  onTheirWay.set(arrival, callOff);
  arrival.then(settled, settled);
}

export async function postPosition(lobbyId: string, fix: Parameters<typeof postBackgroundPosition>[1]) {
  notePositionShown();
  const call = new AbortController();
  const arrival = postBackgroundPosition(lobbyId, fix, call.signal);
  awaitPosition(arrival, () => call.abort());
  await arrival;
}

/** Resolves to whether all positions have arrived. The others are aborted. */
const settlePositions = () =>
  withTimeout(GRACE_MS, Promise.allSettled(onTheirWay.keys())).then(
    () => true,
    () => {
      for (const callOff of onTheirWay.values()) callOff();
      onTheirWay.clear();
      return false;
    },
  );

/**
 * Whether the service has refused the withdrawal for good. A 401, a 403 and a body that isn't JSON don't tell: the token
 * may have been refused once, or the response came from a Wi-Fi's login page.
 */
const isFinal = (error: unknown) =>
  !retryMayHelp(error) &&
  error instanceof ServiceError &&
  ![401, 403].includes(error.status ?? 0) &&
  error.details !== NO_JSON;

async function withdraw(last: number) {
  const sub = activeSub();
  if (!sub) return;
  const until = Date.now() + KEPT_MS;
  const tokenNow = () => getIdTokenFor(sub).catch(() => null);
  // Still speaks for the member after they have signed out.
  const lastToken = tokenNow();

  async function clear() {
    for (let attempt = 0; Date.now() < until && (last === shown || activeSub() !== sub); attempt++) {
      const idToken = (await tokenNow()) ?? (await lastToken);
      try {
        if (idToken) return await clearBackgroundPosition(idToken);
      } catch (error) {
        if (isFinal(error)) return;
      }
      await new Promise((resolve) => setTimeout(resolve, reconnectDelay(attempt)));
    }
  }

  const allArrived = await settlePositions();
  await clear();
  if (!allArrived) setTimeout(clear, LATE_MS);
}

/**
 * Removes the member from the others' maps, and retries until the service has responded. The returned promise waits
 * no longer than a sign-out may take. Never rejects.
 */
export function withdrawPosition() {
  if (withdrawal?.of !== shown) withdrawal = { of: shown, done: withdraw(shown) };
  return withTimeout(TEARDOWN_REQUEST_MS, withdrawal.done).catch(() => {});
}

joinLeave({ end: () => shown > 0 && withdrawPosition() });
