export const REGISTRATION_RETRY_MS = [30_000, 120_000, 600_000] as const;

export type RegisterPassDeps = {
  accounts: () => Promise<{ sub: string }[]>;
  permission: () => Promise<{ granted: boolean }>;
  requestPermission: () => Promise<{ granted: boolean }>;
  deviceToken: () => Promise<string | null>;
  idTokenFor: (sub: string) => Promise<string | null>;
  /** Registers the token, and resolves to whether the service accepted it. */
  post: (idToken: string, token: string) => Promise<boolean>;
  remove: (idToken: string, token: string) => Promise<unknown>;
  onRegistered?: (sub: string, token: string) => unknown;
};

export type RegistrationResult = {
  outcome: "no-accounts" | "not-allowed" | "no-device-token" | "done";
  /** The accounts that couldn't be registered. */
  missing: string[];
};

/**
 * Registers this device for every saved account. `memo` holds the token that each account was registered with since the
 * app started.
 */
export async function registerPass(
  deps: RegisterPassDeps,
  memo: Map<string, string>,
  ask = false,
): Promise<RegistrationResult> {
  const subs = (await deps.accounts()).map(({ sub }) => sub);
  if (!subs.length) return { outcome: "no-accounts", missing: [] };
  const allowed = (await deps.permission()).granted || (ask && (await deps.requestPermission()).granted);
  if (!allowed) return { outcome: "not-allowed", missing: [] };
  const token = await deps.deviceToken();
  if (!token) return { outcome: "no-device-token", missing: subs };

  const missing: string[] = [];
  for (const sub of subs) {
    if (memo.get(sub) === token) continue;
    const idToken = await deps.idTokenFor(sub).catch(() => null);
    if (!idToken || !(await deps.post(idToken, token).catch(() => false))) {
      missing.push(sub);
    } else if ((await deps.accounts()).some((account) => account.sub === sub)) {
      memo.set(sub, token);
      await deps.onRegistered?.(sub, token);
    } else {
      // The account signed out meanwhile, and this POST may have arrived after the sign-out's DELETE.
      await deps.remove(idToken, token).catch(() => {});
    }
  }
  return { outcome: "done", missing };
}

export const passNeedsRetry = ({ outcome, missing }: RegistrationResult) =>
  outcome === "no-device-token" || (outcome === "done" && missing.length > 0);

export const retryDelay = (attempt: number) => REGISTRATION_RETRY_MS[Math.max(0, attempt)] ?? REGISTRATION_RETRY_MS[2];
