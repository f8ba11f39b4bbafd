import type { AccountEntry, AuthUser, EndedAccount } from "./accounts.rules";
import * as session from "./session";

// The names and types stand; what lies behind them is on its way.

export type SessionChange = { user: AuthUser | null; prevSub: string | null };
export type ChangeReason = "signin" | "switch" | "signout" | "expired";
export type IdentityChangeHook = (leaving: string, coming: string | null, reason: ChangeReason) => unknown;
export type SignOutHook = (sub: string, idToken: string | null, unreachable: boolean) => unknown;
export type SignInChallenge = { challenge: string; session: string; username: string };
export type SignInResult = { user: AuthUser; challenge?: undefined } | { user?: undefined; challenge: SignInChallenge };

const later = async (): Promise<never> => {
  throw new Error("NOT_THERE_YET");
};
const never = () => () => {};

export const getIdToken = (): Promise<string | null> => session.getIdToken();
export const getIdTokenFor = async (_sub: string): Promise<string | null> => session.getIdToken();
export const getUser = async (): Promise<AuthUser | null> => null;
export const activeSub = (): string | null => null;
export const currentGroups = (): string[] => [];
export const currentAccountType = (): string | null => null;
export const listAccounts = async (): Promise<(AccountEntry & { active: boolean })[]> => [];
export const listEndedAccounts = async (): Promise<EndedAccount[]> => [];
export const canAddAccount = async (): Promise<boolean> => true;
export const beginAddAccount = async (): Promise<void> => {};
export const takePendingLinkFrom = (): string | null => null;

export const onSessionChange: (listener: (change: SessionChange) => void) => () => void = never;
export const onAuthChange: (listener: () => void) => () => void = never;
export const onAccountsChange: (listener: () => void) => () => void = never;
export const setIdentityChangeHook = (_hook: IdentityChangeHook): void => {};
export const addSignOutHook: (hook: SignOutHook) => () => void = never;
export const retryPendingSignOuts = async (): Promise<number> => 0;

export const signIn: (identifier: string, password: string) => Promise<SignInResult> = later;
export const respondToChallenge: (challenge: SignInChallenge, answer: string) => Promise<AuthUser> = later;
export const signUp: (email: string, username: string, password: string) => Promise<void> = later;
export const confirmSignUp: (email: string, code: string) => Promise<void> = later;
export const resendSignUpCode: (email: string) => Promise<void> = later;
export const forgotPassword: (email: string) => Promise<void> = later;
export const confirmForgotPassword: (email: string, code: string, password: string) => Promise<void> = later;
export const signInWithGoogle: () => Promise<AuthUser> = later;
export const signInWithApple: () => Promise<AuthUser> = later;

export const switchAccount: (sub: string) => Promise<AuthUser> = later;
export const signOut = async (_sub?: string): Promise<{ next: AuthUser | null }> => ({ next: null });
export const signOutAll = async (): Promise<void> => {};
export const forgetEndedAccount = async (_sub: string): Promise<void> => {};

export const rememberAccountProfile = async (
  _sub: string,
  _profile: { username?: string; displayName?: string; avatar?: string },
): Promise<void> => {};
export const refreshAccountProfile = async (_sub: string): Promise<void> => {};
export const linkAccountFrom: (fromUserId: string, targetUserId: string) => Promise<void> = later;
export const syncProfile = async (
  _username: string,
  _email: string,
  _displayName?: string,
  _options?: { defaultImages?: boolean },
): Promise<string | null> => null;
