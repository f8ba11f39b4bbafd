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

/** Reports uncaught errors and rejections. The previous error handler is still called. */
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
      // This tracker replaces React Native's own, which logs the warning in development.
      if (__DEV__) console.warn("Unhandled promise rejection:", reason);
      rejection(reason);
    },
  });
}
