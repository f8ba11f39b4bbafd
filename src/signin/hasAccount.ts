import { createStore } from "@/lib/store";
import { backOr } from "@/ui/navigation/navigate";

/** Whether the person said so while this app runs. */
export const hasAccount = createStore(false);

/** From the sign-up to the page that opened it, which then shows its sign-in form. */
export function backToSignIn() {
  hasAccount.set(true);
  backOr("/login");
}
