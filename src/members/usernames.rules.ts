import { validateUsername as checkLimits } from "./usernameLimits.rules";

// The form of the username rules that screens use.

export { RESERVED_USERNAMES, USERNAME_MAX, USERNAME_MIN } from "./usernameLimits.rules";

type Maybe = string | null | undefined;

export type UsernameValidation = { valid: boolean; value: string; errors: string[] };

export function validateUsername(raw: Maybe): UsernameValidation {
  const value = raw?.trim() ?? "";
  const { isValid, errors } = checkLimits(value);
  return { valid: isValid, value, errors };
}

const plain = (name: Maybe) => name?.trim().toLowerCase() ?? "";

export const sameUsername = (a: Maybe, b: Maybe) => plain(a) === plain(b);

export const isAccountId = (value: Maybe) =>
  /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/.test(plain(value));

export type MemberKey = { by: "id" | "username"; value: string };

/** How a member page finds its member. */
export function memberLookup(key: Maybe): MemberKey | null {
  const value = key?.trim();
  return value ? { by: isAccountId(value) ? "id" : "username", value } : null;
}
