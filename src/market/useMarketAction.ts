import { useAction } from "@/ui/load/useAction";
import { useToast } from "@/ui/toast/useToast";

type Run = ReturnType<typeof useAction>["run"];

/**
 * `useAction` for the marketplace, which shows a failure's message as it comes: a bare status too, and a lost sign-in
 * as `words.SIGNED_OUT`, or as that word.
 */
export function useMarketAction() {
  const toast = useToast();
  const action = useAction();

  const run: Run = (task, { onError = (message) => toast(message, "error"), ...options }) =>
    action.run(task, {
      ...options,
      showStatus: true,
      onError,
      onSignedOut: () => onError(options.words?.SIGNED_OUT ?? "SIGNED_OUT", null),
    });

  return { ...action, run };
}
