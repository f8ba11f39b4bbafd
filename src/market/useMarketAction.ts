import { useAction } from "@/ui/load/useAction";
import { useToast } from "@/ui/toast/useToast";

type Run = ReturnType<typeof useAction>["run"];

/**
 * `useAction` for the marketplace, which shows every error's own message: also a bare status, and for a missing sign-in
 * `words.SIGNED_OUT` or that code.
 */
export function useMarketAction(reload?: () => unknown) {
  const toast = useToast();
  const action = useAction(reload);

  const run: Run = (task, options) => {
    const onError = options.onError ?? ((message: string) => toast(message, "error"));
    return action.run(task, {
      ...options,
      showStatus: true,
      onError,
      onSignedOut: () => onError(options.words?.SIGNED_OUT ?? "SIGNED_OUT", null),
    });
  };

  return { ...action, run };
}
