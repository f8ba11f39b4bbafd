import { onUncaught } from "./errorHandlers";

test("an unhandled rejection is reported, and logged in development builds", () => {
  const enablePromiseRejectionTracker = jest.fn();
  Object.assign(globalThis, { HermesInternal: { enablePromiseRejectionTracker } });
  const warn = jest.spyOn(console, "warn").mockImplementation(() => {});
  const rejection = jest.fn();
  onUncaught({ error: jest.fn(), rejection });

  const reason = new Error("lost");
  enablePromiseRejectionTracker.mock.calls[0][0].onUnhandled(1, reason);
  expect(rejection).toHaveBeenCalledWith(reason);
  expect(warn).toHaveBeenCalledWith(expect.any(String), reason);
});
