import { track } from "@/identity/analytics/analytics";

type Method = "email" | "google" | "apple";
type Stage = "form" | "code" | "provider";

/** Reports to analytics how far a person gets in the sign-up. */
export function createFunnel() {
  let method: Method | null = null;
  let stage: Stage = "form";
  let over = false;
  let abandoned = false;
  return {
    start(by: Method, at: Stage) {
      [method, stage, abandoned] = [by, at, false];
      track("signup_started", { method });
    },
    sentCode() {
      stage = "code";
      track("signup_code_sent", { resend: false });
    },
    finish() {
      over = true;
    },
    leave() {
      if (!method || over || abandoned) return;
      abandoned = true;
      track("signup_abandoned", { method, stage });
    },
  };
}
