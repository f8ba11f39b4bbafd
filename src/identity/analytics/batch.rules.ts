import type { plainProps } from "./properties.rules";

export const FP_LIMITS = Object.freeze({
  maxEventsPerBatch: 50,
  /** Includes events that are being sent. */
  maxQueuedEvents: 500,
  maxHeldBeforeConsent: 100,
  maxEventAgeMs: 72 * 3_600_000,
  sessionIdleMs: 30 * 60_000,
  heartbeatMs: 60_000,
  /** The delay after the first failure; it doubles with each further one. */
  flushMs: 10_000,
  maxBackoffMs: 600_000,
  geoWaitMs: 3000,
});

export type Geo = { city: string | null; region: string | null; country: string | null };
export type Device = { platform: string; appVersion: string; appBuild: string | null; os: string | null };
export type SentEvent = { id: string; name: string; ts: number; props: ReturnType<typeof plainProps> };

export type AnalyticsBatch = {
  v: 1;
  /** Stays the same in retries, so that the collector counts a batch once. */
  batchId: string;
  sentAt: number;
  ctx: Device & { sessionId: string | null; screen: string | null; consent: boolean; geo?: Geo };
  events: SentEvent[];
  hb?: true;
  end?: number;
};

export type Outcome = "ok" | "reauth" | "drop" | "retry";
