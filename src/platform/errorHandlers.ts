export type UncaughtHandlers = {
  error: (error: unknown, fatal: boolean) => void;
  rejection: (reason: unknown) => void;
};

type Runtime = {
  ErrorUtils?: {
    getGlobalHandler: () => (error: unknown, fatal?: boolean) => void;
    setGlobalHandler: (handler: (error: unknown, fatal?: boolean) => void) => void;
  };
  HermesInternal?: { enablePromiseRejectionTracker?: (options: object) => void };
};

/** Hears of failures that nothing caught; whoever heard of errors before still does. */
export function onUncaught({ error: onError, rejection }: UncaughtHandlers) {
  const { ErrorUtils, HermesInternal } = globalThis as Runtime;
  const before = ErrorUtils?.getGlobalHandler();
  ErrorUtils?.setGlobalHandler((error, fatal) => {
    onError(error, fatal === true);
    before?.(error, fatal);
  });
  HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled(_id: number, reason: unknown) {
      // This tracker replaces React Native's own, which would have warned.
      if (__DEV__) console.warn("Unhandled promise rejection:", reason);
      rejection(reason);
    },
  });
}
