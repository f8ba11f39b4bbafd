import { createStore } from "@/lib/store";
import { backOr } from "@/ui/navigation/navigate";

/** Whether the person has said that they have an account. Forgotten when the app closes. */
export const hasAccount = createStore(false);

/** Returns from the sign-up to the page that opened it, which then shows the sign-in form. */
export function backToSignIn() {
  hasAccount.set(true);
  backOr("/login");
}
