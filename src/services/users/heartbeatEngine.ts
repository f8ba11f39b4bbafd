import { record } from "@/lib/read";

export const HEARTBEAT_INTERVAL_MS = 45_000;
export const HEARTBEAT_MIN_GAP_MS = 20_000;

type Timer = ReturnType<typeof setInterval>;
type Surroundings = {
  send: () => Promise<unknown>;
  now: () => number;
  setInterval: (run: () => void, ms: number) => Timer;
  clearInterval: (timer: Timer) => void;
};

/** "old-server" means that the service doesn't support heartbeats, so no more are sent. */
export function heartbeatVerdict(answer: unknown) {
  const { recorded, reason } = record(answer);
  if (typeof recorded !== "boolean") return "old-server";
  return !recorded && reason === "hidden" ? "hidden" : "ok";
}

/** Sends heartbeats while the app is in the foreground, for a member who shows their online status. */
export function createHeartbeat({ send, now, setInterval, clearInterval }: Surroundings) {
  let foreground = false;
  let user: string | null = null;
  let shown: boolean | null = null; // null: not known yet
  let retired = false;
  let interval: Timer | null = null;
  let lastBeat = Number.NEGATIVE_INFINITY;
  let inFlight = false;

  const mayRun = () => foreground && user !== null && shown === true && !retired;

  function rest() {
    if (interval !== null) clearInterval(interval);
    interval = null;
  }

  function keepInStep() {
    if (!mayRun()) return rest();
    if (interval !== null) return;
    beat();
    interval = setInterval(beat, HEARTBEAT_INTERVAL_MS);
  }

  async function beat() {
    if (!mayRun() || inFlight || now() - lastBeat < HEARTBEAT_MIN_GAP_MS) return;
    lastBeat = now();
    inFlight = true;
    const sentFor = user;
    try {
      const verdict = heartbeatVerdict(await send());
      if (verdict === "old-server") retired = true;
      if (verdict === "hidden" && user === sentFor) shown = false;
      keepInStep();
    } catch {
      // A failed heartbeat needs no retry: the next one follows anyway.
    } finally {
      inFlight = false;
    }
  }

  return {
    setForeground(active: boolean) {
      foreground = active;
      keepInStep();
    },
    setUser(sub: string | null | undefined) {
      const next = sub || null;
      if (next !== user) {
        user = next;
        shown = null;
        lastBeat = Number.NEGATIVE_INFINITY;
        rest();
      }
      keepInStep();
    },
    setShown(next: boolean) {
      shown = next;
      keepInStep();
    },
    stop() {
      foreground = false;
      user = null;
      shown = null;
      rest();
    },
    get running() {
      return interval !== null;
    },
    /** Whether the member's privacy setting should be read (again). */
    get needsShown() {
      return user !== null && shown !== true && !retired;
    },
    get retired() {
      return retired;
    },
  };
}
