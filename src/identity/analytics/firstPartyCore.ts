import { withTimeout } from "@/lib/deadline";
import { type AnalyticsBatch, type Device, FP_LIMITS, type Geo, type Outcome, type SentEvent } from "./batch.rules";
import { type Log, neverFailing } from "./neverFailing";
import { plainProps } from "./properties.rules";

type Options = {
  enabled: boolean;
  now: () => number;
  randomId: () => string;
  device: () => Device;
  /** Resolves to the ID token of that account. */
  getToken: (sub: string) => Promise<string | null>;
  send: (batch: AnalyticsBatch, token: string | null) => Promise<Outcome>;
  /** The events that may be sent without an account. */
  anonEvents: readonly string[];
  fetchGeo?: () => Promise<Geo | null>;
  log: Log;
};

type AnalyticsEvent = SentEvent & { owner: string | null };
type Session = { id: string; geo: Geo | null; locating: Promise<void> | null };
type Flight = { batch: AnalyticsBatch; owner: string | null; tries: number; nextTryAt: number; refused: boolean };
type FlushOptions = { heartbeat?: boolean; end?: number };

const OWN_EVENTS = ["session_start", "app_open", "screen_view"];

/** Queues usage events until they may be sent, and sends them to the product's own collector in batches. */
export function createFirstPartyCore(options: Options) {
  const { enabled, now, randomId, device, getToken, send, anonEvents, fetchGeo, log } = options;

  let user: { sub: string; consent: "pending" | "granted" | "denied" } | null = null;
  let queue: AnalyticsEvent[] = [];
  let flight: Flight | null = null;
  let flushing: Promise<void> | null = null;

  let session: Session | null = null;
  let active = false;
  let lastEventAt = 0;
  let leftAt = 0;
  let lastSentAt = 0;
  let screen: string | null = null;
  let lastScreenKey = "";

  function trim() {
    const oldest = now() - FP_LIMITS.maxEventAgeMs;
    if (queue[0] && queue[0].ts < oldest) queue = queue.filter(({ ts }) => ts >= oldest);
    const room = Math.max(0, FP_LIMITS.maxQueuedEvents - (flight?.batch.events.length ?? 0));
    const unsettled = !user || user.consent === "pending";
    const most = unsettled ? Math.min(room, FP_LIMITS.maxHeldBeforeConsent) : room;
    if (queue.length > most) queue = queue.slice(queue.length - most);
  }

  function enqueue(name: string, props: SentEvent["props"]) {
    lastEventAt = now();
    queue.push({ id: randomId(), name, ts: lastEventAt, props, owner: user?.sub ?? null });
    trim();
  }

  async function locate(begun: Session) {
    try {
      begun.geo = (await fetchGeo?.()) ?? null;
    } catch {} // the session continues without a location
    begun.locating = null;
  }

  function startSession(trigger: "launch" | "foreground") {
    const begun: Session = { id: randomId(), geo: null, locating: null };
    session = begun;
    begun.locating = locate(begun);
    enqueue("session_start", { trigger });
  }

  const isIdle = () => now() - lastEventAt > FP_LIMITS.sessionIdleMs;

  function ensureSession() {
    if (!session || isIdle()) startSession("foreground");
  }

  const isMine = ({ owner }: AnalyticsEvent) => owner === user?.sub;
  const isAnonymous = ({ owner, name }: AnalyticsEvent) => owner === null && anonEvents.includes(name);

  /** Removes the oldest matching events from the queue. */
  function take(wanted: (event: AnalyticsEvent) => boolean) {
    const taken = queue.filter(wanted).slice(0, FP_LIMITS.maxEventsPerBatch);
    queue = queue.filter((event) => !taken.includes(event));
    return taken.map(({ id, name, ts, props }) => ({ id, name, ts, props }));
  }

  function board(events: SentEvent[], marks: Pick<AnalyticsBatch, "hb" | "end"> = {}) {
    const { platform, appVersion, appBuild, os } = device();
    const geo = session?.geo;
    const ctx = {
      platform,
      sessionId: session?.id ?? null,
      appVersion,
      appBuild,
      os,
      screen,
      consent: user?.consent === "granted",
      ...(geo && { geo }),
    };
    const batch: AnalyticsBatch = { v: 1, batchId: randomId(), sentAt: now(), ctx, events, ...marks };
    flight = { batch, owner: user?.sub ?? null, tries: 0, nextTryAt: 0, refused: false };
  }

  /** Sends the current batch. Resolves to true once none is pending, since it was delivered or given up. */
  async function sendFlight(): Promise<boolean> {
    const sent = flight;
    if (!sent) return true;
    const { batch, owner } = sent;

    function giveUp(why?: string) {
      if (why) log(`[fp-analytics] ${why}`);
      if (flight === sent) flight = null;
      return true;
    }

    const [oldest] = batch.events;
    if (oldest && oldest.ts < now() - FP_LIMITS.maxEventAgeMs) return giveUp("batch older than 72 h; dropped");
    if (now() < sent.nextTryAt) return false;

    const left = () => flight !== sent || (owner !== null && owner !== user?.sub);
    if (left()) return giveUp();
    const token = owner === null ? null : await getToken(owner).catch(() => null);
    if (left()) return giveUp();
    if (owner !== null && !token) return false;

    batch.sentAt = now();
    const outcome = await send(batch, token).catch((error): Outcome => {
      log("[fp-analytics] send threw", error);
      return "retry";
    });
    if (flight !== sent) return true;

    if (outcome === "ok") {
      lastSentAt = now();
      return giveUp();
    }
    if (outcome === "drop") return giveUp("batch refused by the server; dropped");
    if (outcome === "reauth") {
      if (owner === null) return giveUp();
      if (sent.refused) return giveUp("token refused twice; batch dropped");
      sent.refused = true;
      return sendFlight();
    }
    sent.nextTryAt = now() + Math.min(FP_LIMITS.flushMs * 2 ** sent.tries, FP_LIMITS.maxBackoffMs);
    sent.tries += 1;
    return false;
  }

  async function flushAnonymous() {
    if (flight?.owner === null) await sendFlight();
    for (let round = 0; round < 5 && !flight && !user && queue.some(isAnonymous); round += 1) {
      if (!session) startSession("foreground");
      board(take(isAnonymous));
      await sendFlight();
    }
  }

  async function flushMember(sub: string, { heartbeat, end }: FlushOptions) {
    const maySend = () => user?.sub === sub && user.consent !== "pending";

    if (flight?.owner === null && !(await sendFlight())) return;
    if (!maySend()) return;
    if (!session) startSession("foreground");
    if (session?.locating) await withTimeout(FP_LIMITS.geoWaitMs, session.locating).catch(() => {});
    if (!(await sendFlight()) || !maySend()) return;
    trim();

    const ending = end === undefined ? {} : { end };
    for (let round = 0; round < 20; round += 1) {
      const events = take(isMine);
      const first = round === 0;
      if (events.length === 0 && !(first && (heartbeat || end !== undefined))) return;

      if (events.length > 0) board(events, { ...(first && heartbeat && { hb: true }), ...ending });
      else board([], heartbeat ? { hb: true } : ending);
      const gone = await sendFlight();
      // An empty batch is only a heartbeat, which isn't retried.
      if (events.length === 0) flight = null;
      if (events.length === 0 || !gone || !maySend()) return;
    }
  }

  /** Only one flush runs at a time: concurrent callers share it. */
  function flush(how: FlushOptions = {}) {
    if (!enabled) return Promise.resolve();
    flushing ??= (user ? flushMember(user.sub, how) : flushAnonymous())
      .catch((error) => log("[fp-analytics] flush failed", error))
      .finally(() => {
        flushing = null;
      });
    return flushing;
  }

  const safely = neverFailing("[fp-analytics]", log);
  /** When analytics is disabled, the functions do nothing. */
  const whenOn = <Args extends unknown[]>(name: string, run: (...args: Args) => void) =>
    enabled ? safely(name, run) : () => {};

  return {
    enabled,

    track: whenOn("track", (name: string, props?: unknown) => {
      if (OWN_EVENTS.includes(name)) return;
      ensureSession();
      enqueue(name, plainProps(props));
    }),

    screen: whenOn("screen", (route: string, key?: string) => {
      if (!route.startsWith("/")) return;
      screen = route;
      if ((key || route) === lastScreenKey) return;
      lastScreenKey = key || route;
      ensureSession();
      enqueue("screen_view", { route });
    }),

    setUser: whenOn("setUser", (sub: string | null) => {
      const before = user?.sub ?? null;
      if (sub === before) return;
      if (before === null) {
        // Events from before the sign-in are attributed to the member who signed in.
        queue = queue.map((event) => ({ ...event, owner: sub }));
      } else {
        queue = queue.filter(({ owner }) => owner === sub);
        if (flight?.owner) flight = null;
      }
      user = sub ? { sub, consent: "pending" } : null;
      trim();
    }),

    setConsent: whenOn("setConsent", (sub: string, granted: boolean) => {
      if (user?.sub !== sub) return;
      const waited = user.consent === "pending";
      user.consent = granted ? "granted" : "denied";
      if (waited) void flush();
    }),

    foreground: whenOn("foreground", (cold: boolean) => {
      const away = leftAt ? now() - leftAt : 0;
      active = true;
      if (cold) startSession("launch");
      else if (!session || away > FP_LIMITS.sessionIdleMs || isIdle()) startSession("foreground");
      enqueue("app_open", { cold });
      leftAt = 0;
      void flush({ heartbeat: true });
    }),

    background: whenOn("background", () => {
      active = false;
      leftAt = now();
      void flush({ end: leftAt });
    }),

    tick: whenOn("tick", () => {
      if (!active) return;
      if (user && now() - lastSentAt >= FP_LIMITS.heartbeatMs) void flush({ heartbeat: true });
      else if (flight || queue.some(user ? isMine : isAnonymous)) void flush();
    }),

    flush,

    state: () => ({
      queued: queue.length,
      held: !user || user.consent === "pending" ? queue.length : 0,
      sessionId: session?.id ?? null,
      inflight: flight !== null,
      consent: user?.consent ?? null,
      sub: user?.sub ?? null,
    }),
  };
}
