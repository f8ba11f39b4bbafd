import { withTimeout } from "@/lib/deadline";
import type { Raw } from "@/lib/read";
import { type Log, neverFailing } from "./neverFailing";
import { onceFilter } from "./onceFilter";
import type { ProductClient } from "./productClient";
import { screenNameFromSegments, scrubProperties } from "./properties.rules";

type Pending = { kind: "capture" | "screen"; name: string; props: Raw; at: Date };

export type UserMode = "change" | "restore";

type Options = {
  enabled: boolean;
  create: () => ProductClient;
  /** Properties sent with every event. */
  superProperties: () => Raw;
  log?: Log;
  now?: () => Date;
  maxHeld?: number;
  readyTimeoutMs?: number;
};

/** Passes events to the outside service. Members' events wait until they are known to agree. */
export function createAnalyticsCore({
  enabled,
  create,
  superProperties,
  log = () => {},
  now = () => new Date(),
  maxHeld = 100,
  readyTimeoutMs = 5000,
}: Options) {
  let client: ProductClient | null = null;
  let failed = false;
  let user: { sub: string; consent: "pending" | "granted" | "denied" } | null = null;
  let held: Pending[] = [];
  let lastScreen = "";
  let calls: Promise<unknown> = Promise.resolve();
  const isFirst = onceFilter();
  const safely = neverFailing("[analytics]", log);

  const runs = () => enabled && !failed;

  /** Calls the client library one call at a time, in the order of the events. */
  function next(label: string, call: () => unknown) {
    calls = calls.then(call).catch((error) => log(`[analytics] ${label} failed`, error));
  }

  function start() {
    if (!runs() || client) return client;
    try {
      const made = create();
      client = made;
      next("ready", () => withTimeout(readyTimeoutMs, made.ready()));
      next("register", () => made.register(scrubProperties(superProperties())));
    } catch (error) {
      failed = true;
      log("[analytics] could not start", error);
    }
    return client;
  }

  function deliver({ kind, name, props, at }: Pending) {
    const to = start();
    if (to) next(kind, () => to[kind](name, props, at));
  }

  function send(event: Pending) {
    if (!runs() || user?.consent === "denied") return;
    if (user?.consent === "pending") held = [...held, event].slice(-maxHeld);
    else deliver(event);
  }

  const capture = (name: string, props: unknown) =>
    send({ kind: "capture", name, props: scrubProperties(props), at: now() });

  return {
    get enabled() {
      return runs();
    },

    track: safely("track", capture),

    trackOnce: safely("trackOnce", (key: string, name: string, props: unknown) => {
      if (isFirst(`${name}:${key}`)) capture(name, props);
    }),

    screen: safely("screen", (segments: readonly unknown[], key?: string) => {
      const name = screenNameFromSegments(segments);
      if ((key || name) === lastScreen) return;
      lastScreen = key || name;
      send({ kind: "screen", name, props: {}, at: now() });
    }),

    setUser: safely("setUser", (sub: string | null, mode: UserMode) => {
      const before = user?.sub ?? null;
      if (!runs() || (mode === "change" && sub === before)) return;
      const to = start();
      if (!to) return;
      if (mode === "restore") {
        next("reset", async () => {
          const known = await to.distinctId();
          const anonymous = await to.anonymousId();
          if (known && anonymous && known !== anonymous && known !== sub) await to.reset();
        });
      } else if (before || !sub) {
        next("reset", () => to.reset());
      }
      held = [];
      user = sub ? { sub, consent: "pending" } : null;
    }),

    setConsent: safely("setConsent", (sub: string, granted: boolean, person: Raw) => {
      if (!runs() || user?.sub !== sub) return;
      const to = start();
      if (!to) return;
      const waiting = held;
      held = [];
      user.consent = granted ? "granted" : "denied";
      if (!granted) {
        next("optOut", () => to.optOut());
        return;
      }
      next("optIn", () => to.optIn());
      next("identify", () => to.identify(sub, scrubProperties(person)));
      for (const event of waiting) deliver(event);
    }),

    awaitingConsent: () => (user?.consent === "pending" ? user.sub : null),

    async flush() {
      try {
        await client?.flush();
      } catch (error) {
        log("[analytics] flush failed", error);
      }
    },

    /** Resolves when all calls so far have finished. */
    idle: () => calls,
  };
}
