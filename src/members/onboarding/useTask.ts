import { onboardingSaveReason } from "@/identity/analytics/reasons.rules";
import type { ActionSignal } from "@/lib/deadline";
import { useAction } from "@/ui/load/useAction";
import { useToast } from "@/ui/toast/useToast";

/**
 * Runs a step's save or upload. A failure keeps the member on the step, and is reported to analytics with a short
 * reason.
 */
export function useTask(onFailed: (reason: string) => void) {
  const { run, busy } = useAction();
  const toast = useToast();

  const save = (
    work: (signal: ActionSignal) => Promise<void>,
    failure: string,
    reasonOf: (error: unknown) => string = onboardingSaveReason,
  ) =>
    run(work, {
      failure,
      // Each request ends by itself, and an upload may take longer.
      deadline: null,
      onError(message, error) {
        onFailed(reasonOf(error));
        toast(message, "error");
      },
    });

  return { busy, save };
}
