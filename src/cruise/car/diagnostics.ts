import { reportCrash } from "@/services/crash/crashReports";

const RUN_ID = Math.random().toString(36).slice(2, 8).padEnd(6, "0");
let reports = 0;

/** Files a non-fatal report. Its number keeps a repeated failure from being dropped as a duplicate. */
export function carError(label: string, thrown: unknown) {
  const error = thrown instanceof Error ? thrown : new Error(String(thrown));
  const details = {
    type: error.name,
    message: error.message.slice(0, 200),
    stack: (error.stack ?? "").split("\n").slice(0, 4).join(" | "),
  };
  const message = `carplay ${RUN_ID}#${++reports} ${label} FAILED ${JSON.stringify(details)}`;
  void reportCrash(new Error(message.slice(0, 480)), { screen: "/carplay", fatal: false });
}
