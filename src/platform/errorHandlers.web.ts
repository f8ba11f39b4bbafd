import type { UncaughtHandlers } from "./errorHandlers";

export function onUncaught({ error: onError, rejection }: UncaughtHandlers) {
  // A page goes on after an error that nothing caught.
  globalThis.addEventListener?.("error", ({ error, message }) => onError(error ?? message, false));
  globalThis.addEventListener?.("unhandledrejection", ({ reason }) => rejection(reason));
}
