import { createStore } from "@/lib/store";

/**
 * The sign-up that the sign-in form hands over when only its code is missing. Kept in memory until the sign-up screen
 * has opened, since a route or a storage must not hold a password.
 */
export const interruptedSignUp = createStore<{ email: string; password: string } | null>(null);
