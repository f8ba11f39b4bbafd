import { reportCrash } from "@/services/crash/crashReports";

const RUN_ID = Math.random().toString(36).slice(2, 8).padEnd(6, "0");
let reports = 0;

/**
 * Off by default, since breadcrumbs would send a report for every step in the car. Enable them only to trace a fault
 * there.
 */
export const breadcrumbsOn = () => false;

function file(label: string, details: object) {
  const message = `carplay ${RUN_ID}#${++reports} ${label} ${JSON.stringify(details)}`;
  void reportCrash(new Error(message.slice(0, 480)), { screen: "/carplay", fatal: false });
}

/** Sends a breadcrumb if they are enabled. Keep positions and place names out of `details`. */
export function carLog(event: string, details: object = {}) {
  if (breadcrumbsOn()) file(event, details);
}

/** Sends a non-fatal error report. Its number keeps a repeated failure from being dropped as a duplicate. */
export function carError(label: string, thrown: unknown) {
  const error = thrown instanceof Error ? thrown : new Error(String(thrown));
  file(`${label} FAILED`, {
    type: error.name,
    message: error.message.slice(0, 200),
    stack: (error.stack ?? "").split("\n").slice(0, 4).join(" | "),
  });
}
