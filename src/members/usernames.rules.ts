import { UUID } from "@/lib/read";
import { counted } from "@/lib/text";

export const USERNAME_MIN = 5;
export const USERNAME_MAX = 30;
export const STAFF_USERNAME_MIN = 1;
export const STAFF_USERNAME_MAX = 50;

/** Usernames that nobody may take: those that look official, and the site's own pages. */
export const RESERVED_USERNAMES: readonly string[] = Object.freeze(
  `admin administrator root support help api www mail ftp blog shop store app mobile web zentrova zen-trova zen_trova
  zv moderator mod staff team official system service bot null undefined true false test demo example android profile
  followers following search og meets audience clubs events builds forums garage parts community feelers
  account-suspended account-switch appointments auth-reset bounties businessjoin business-registration car cars cart
  checkout claim confirm-signup consignment cruise discord documents download forgot-password for-shops group-buys
  group-up home invite leader-setup live login marketplace membership messages my-calendar my-consignments my-feelers
  my-garage my-group-buys my-marketplace my-service-jobs my-tickets notifications onboarding order-placed orders pay
  post public-meets zentrovaphotos zvclubs saved saved-shops sell seller-portal service-board services settings shops
  signup spots spotting subscribe tickets unauthorized user-interactions userprofile vehicles join privacy-policy
  reset-password spirited-drives welcome car-meets`.split(/\s+/),
);

export const USERNAME_MESSAGES = Object.freeze({
  taken: "Username is already taken",
  unreachable: "Couldn't check that username. Check your connection and try again.",
});

/** `value` is the trimmed username. */
export type UsernameValidation = { valid: boolean; value: string; errors: string[] };

export const isReservedUsername = (name: unknown) =>
  typeof name === "string" && RESERVED_USERNAMES.includes(name.trim().toLowerCase());

/** Returns the message for every rule that the name breaks, in order. */
export function validateUsername(name: unknown, staff = false): UsernameValidation {
  const value = typeof name === "string" ? name.trim() : "";
  if (!value) return { valid: false, value, errors: ["Username is required"] };

  const [least, most] = staff ? [STAFF_USERNAME_MIN, STAFF_USERNAME_MAX] : [USERNAME_MIN, USERNAME_MAX];
  const rules: [boolean, string][] = [
    [value.length < least, `Username must be at least ${counted(least, "character")} long`],
    [value.length > most, `Username must be no more than ${counted(most, "character")} long`],
    [/[^A-Za-z0-9_.-]/.test(value), "Username can only contain letters, numbers, underscores, periods, and hyphens"],
    [/^[_.-]|[_.-]$/.test(value), "Username cannot start or end with special characters"],
    [/[_.-]{2}/.test(value), "Username cannot contain consecutive special characters"],
    [isReservedUsername(value), "This username is reserved and cannot be used"],
  ];
  const errors = rules.filter(([broken]) => broken).map(([, message]) => message);
  return { valid: !errors.length, value, errors };
}

type Maybe = string | null | undefined;

const plain = (name: Maybe) => name?.trim().toLowerCase() ?? "";

export const sameUsername = (a: Maybe, b: Maybe) => plain(a) === plain(b);

export const isAccountId = (value: Maybe) => UUID.test(plain(value));

export type MemberKey = { by: "id" | "username"; value: string };

/** How to look up the member of a page: by account id or by username. */
export function memberLookup(key: Maybe): MemberKey | null {
  const value = key?.trim();
  return value ? { by: isAccountId(value) ? "id" : "username", value } : null;
}
