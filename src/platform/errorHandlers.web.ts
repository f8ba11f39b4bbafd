type Handle = (error: unknown, fatal: boolean) => void;

export function onUncaught(handle: Handle) {
  globalThis.addEventListener?.("error", ({ error }) => handle(error, true));
  globalThis.addEventListener?.("unhandledrejection", ({ reason }) => handle(reason, false));
}
