import { withTimeout } from "@/lib/deadline";
import type { Log } from "./accountStore";
import type { AuthUser } from "./accounts.rules";
import { failureKind } from "./failures.rules";

/** Sent when another account has become active, or when nobody is signed in any more. */
export type SessionChange = { user: AuthUser | null; prevSub: string | null };
export type ChangeReason = "signin" | "switch" | "signout" | "expired";
export type IdentityChangeHook = (leaving: string, coming: string | null, reason: ChangeReason) => unknown;
/** Removes an account's data from this phone. `unreachable` is true when `idToken` will be null in a retry too. */
export type SignOutHook = (sub: string, idToken: string | null, unreachable: boolean) => unknown;

function register<Listener>() {
  const listeners = new Set<{ call: Listener }>();
  return {
    add(call: Listener) {
      const entry = { call };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    all: () => [...listeners].map(({ call }) => call),
  };
}

/** Notifies listeners of account changes, and runs the hooks that must finish before a change. */
export function createAccountEvents({ log, hookTimeoutMs }: { log: Log; hookTimeoutMs: number }) {
  const sessions = register<(change: SessionChange) => void>();
  const accounts = register<() => void>();
  const signOuts = register<SignOutHook>();
  let identityChange: IdentityChangeHook | null = null;

  function tell(listeners: (() => void)[], kind: string) {
    for (const listener of listeners) {
      try {
        listener();
      } catch (error) {
        log(`[auth] ${kind} listener threw`, failureKind(error));
      }
    }
  }

  /** Resolves to whether the hook finished in time. */
  async function finishes(hook: () => unknown, warning: string) {
    try {
      await withTimeout(
        hookTimeoutMs,
        Promise.resolve().then(() => hook()),
      );
      return true;
    } catch (error) {
      log(warning, failureKind(error));
      return false;
    }
  }

  return {
    onSessionChange: sessions.add,
    onAccountsChange: accounts.add,
    addSignOutHook: signOuts.add,
    setIdentityChangeHook(hook: IdentityChangeHook | null) {
      identityChange = hook;
    },

    sessionChanged(change: SessionChange) {
      if ((change.user?.sub ?? null) === change.prevSub) return;
      tell(
        sessions.all().map((listener) => () => listener(change)),
        "session",
      );
    },
    accountsChanged: () => tell(accounts.all(), "accounts"),

    async leaving(...change: Parameters<IdentityChangeHook>) {
      const hook = identityChange;
      if (hook) await finishes(() => hook(...change), "[auth] leaving-account teardown did not finish");
    },
    hasSignOutHooks: () => signOuts.all().length > 0,
    /** Runs all sign-out hooks, one after another, and resolves to whether all of them finished. */
    async signedOut(...account: Parameters<SignOutHook>) {
      let finished = true;
      for (const hook of signOuts.all()) {
        if (!(await finishes(() => hook(...account), "[auth] sign-out hook did not finish"))) finished = false;
      }
      return finished;
    },
  };
}

export type AccountEvents = ReturnType<typeof createAccountEvents>;
