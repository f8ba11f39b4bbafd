import type { UncaughtHandlers } from "./errorHandlers";

export function onUncaught({ error: onError, rejection }: UncaughtHandlers) {
  // A page keeps running after an uncaught error, so none is fatal.
  globalThis.addEventListener?.("error", ({ error, message }) => onError(error ?? message, false));
  globalThis.addEventListener?.("unhandledrejection", ({ reason }) => rejection(reason));
}
