type Handle = (error: unknown, fatal: boolean) => void;
type ErrorUtils = {
  getGlobalHandler: () => (error: unknown, fatal?: boolean) => void;
  setGlobalHandler: (handler: (error: unknown, fatal?: boolean) => void) => void;
};

/** Hears of failures that nothing caught; whoever heard of them before still does. */
export function onUncaught(handle: Handle) {
  const { ErrorUtils } = globalThis as { ErrorUtils?: ErrorUtils };
  const before = ErrorUtils?.getGlobalHandler();
  ErrorUtils?.setGlobalHandler((error, fatal) => {
    handle(error, fatal === true);
    before?.(error, fatal);
  });
  const { HermesInternal } = globalThis as {
    HermesInternal?: { enablePromiseRejectionTracker?: (options: object) => void };
  };
  HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled: (_id: number, error: unknown) => handle(error, false),
  });
}
