import type { AuthUser } from "./accounts.rules";
import { useMemberId, useReady } from "./session";
import { hasAdminAccess } from "./staff.rules";

export { useMemberId, useReady };

export function useAuth(): { user: AuthUser | null; ready: boolean; signedIn: boolean } {
  const sub = useMemberId();
  return { user: sub ? { sub, username: "" } : null, ready: useReady(), signedIn: !!sub };
}

const NONE: string[] = [];

/** The active member's groups: `hasConstructionAccess` and `hasAdminAccess` of staff.rules read them. */
export const useGroups = (): string[] => NONE;
export const useAdminAccess = (): boolean => hasAdminAccess(useGroups());
