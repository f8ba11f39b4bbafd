import type { ActionSignal } from "@/lib/deadline";
import { type ActionOptions, useAction } from "@/ui/load/useAction";
import { useToast } from "@/ui/toast/useToast";
import { clubErrorWords } from "./failures.rules";

/** Like `useAction`, with the club screens' error messages: see `clubErrorWords`. */
export function useClubAction(reload?: () => unknown) {
  const action = useAction(reload);
  const toast = useToast();

  function run<T>(task: (signal: ActionSignal) => Promise<T>, options: Omit<ActionOptions<T>, "plain" | "title">) {
    const tell = options.onError ?? ((message: string) => toast(message, "error"));
    return action.run(task, { ...options, onError: (_, error) => tell(clubErrorWords(error, options.failure), error) });
  }

  return { ...action, run };
}
