import type { Account, World } from "../world";
import { everyday } from "./everyday";

const STEPS: Record<string, Partial<Account>> = {
  chidi: { nextStep: "EMAIL_OTP" },
  jonas: { nextStep: "SMS_MFA" },
  yuki: { nextStep: "SOFTWARE_TOKEN_MFA", authenticatorSecret: "3132333435363738393031323334353637383930" },
  oskar: { nextStep: "NEW_PASSWORD_REQUIRED" },
  kwame: { mustResetPassword: true },
  mei: { confirmed: false, emailVerified: false },
};

/** An ordinary day, but some accounts need a second step to sign in. */
export function steps(now?: number): World {
  const world = everyday(now);
  for (const account of world.accounts) Object.assign(account, STEPS[account.attributes["custom:username"] ?? ""]);
  return world;
}
