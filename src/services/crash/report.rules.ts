import { list, number, parseJson, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";

export const OUTBOX_MAX = 20;
export const MAX_ATTEMPTS = 5;
export const MAX_AGE_MS = 7 * 24 * 3_600_000;

export type CrashOptions = { screen?: string; fatal?: boolean };

export type CrashContext = {
  localId: string;
  platform: string;
  osVersion: string;
  appVersion: string;
  buildNumber: string | null;
  updateId: string | null;
  installId: string;
  route: string;
  at: string;
};

function wordsOf(thrown: unknown) {
  if (typeof thrown === "string") return thrown;
  try {
    return JSON.stringify(thrown) ?? String(thrown);
  } catch {
    return String(thrown); // JSON.stringify throws for circular references
  }
}

/** The stored and sent report of an error. Nothing in it identifies the member. */
export function buildCrashReport(thrown: unknown, options: CrashOptions, context: CrashContext) {
  const { message, stack } = thrown instanceof Error ? thrown : new Error(wordsOf(thrown));
  const build = context.buildNumber ?? "";
  return {
    localId: context.localId,
    attempts: 0,
    message: cutText(message || "Unknown error", 500),
    stack: cutText(stack ?? "", 4000),
    screen: cutText(options.screen ?? "", 120),
    route: cleanRoute(context.route),
    fatal: options.fatal === true,
    platform: cutText(context.platform, 20),
    osVersion: cutText(context.osVersion, 40),
    appVersion: cutText(context.appVersion, 40),
    buildNumber: /^[\w.-]{1,20}$/.test(build) ? build : "",
    updateId: cutText(context.updateId ?? "", 80),
    installId: isInstallId(context.installId) ? context.installId : "",
    at: context.at,
  };
}

export type CrashReport = ReturnType<typeof buildCrashReport>;

/** Errors with the same fingerprint count as one. */
export const fingerprint = (message: string, stack = "") =>
  `${message}::${stack.split("\n").slice(0, 3).join("|")}`.slice(0, 300);

export function cleanRoute(route: string) {
  const [path = ""] = route.split(/[?#]/);
  return /^\/[\w\-./[\]()@~%+]*$/.test(path.trim()) ? path.trim().slice(0, 160) : "";
}

export const routeFromSegments = (segments: readonly string[]) => cleanRoute(`/${segments.filter(Boolean).join("/")}`);

export const isInstallId = (value: string) => /^[\w-]{8,64}$/.test(value);

/** Drops the fields that only the outbox needs. */
export const toRequestBody = ({ localId, attempts, ...body }: CrashReport) => body;

export function outboxParse(stored: string | null): CrashReport[] {
  return list(parseJson(stored), (raw) =>
    typeof raw.localId === "string" && typeof raw.message === "string" ? (raw as CrashReport) : null,
  );
}

const sameError = (one: CrashReport, other: CrashReport) =>
  fingerprint(one.message, one.stack) === fingerprint(other.message, other.stack);

export const outboxAdd = (outbox: CrashReport[], report: CrashReport) =>
  outbox.some((one) => sameError(one, report)) ? outbox : [...outbox, report].slice(-OUTBOX_MAX);

export type SendResults = ReadonlyMap<string, "sent" | "failed">;

/**
 * The reports that stay in the outbox after a round of sending: those not delivered, unless they are too old or were
 * tried too often.
 */
export function outboxAfterSend(outbox: CrashReport[], results: SendResults, now: number) {
  return outbox.flatMap((report) => {
    const result = results.get(report.localId);
    const attempts = number(report.attempts) + (result === "failed" ? 1 : 0);
    const tooOld = now - Date.parse(report.at) > MAX_AGE_MS;
    return result === "sent" || attempts >= MAX_ATTEMPTS || tooOld ? [] : [{ ...report, attempts }];
  });
}

export const isDelivered = (body: unknown) => record(body).ok === true;

export const installIdIn = (stored: string | null) => (isInstallId(text(stored).trim()) ? text(stored).trim() : null);
