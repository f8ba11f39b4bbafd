import { list, number, parseJson, type Raw, record, text } from "@/lib/read";

export type AuthTokens = {
  idToken: string;
  accessToken: string;
  refreshToken: string;
  /** When the ID token expires, in milliseconds. */
  expiresAt: number;
};

/** The result of a refresh. "dead" means that the session has ended, "missing" that there are no tokens. */
export type RefreshOutcome =
  { kind: "ok"; tokens: AuthTokens } | { kind: "offline"; error: unknown } | { kind: "dead" } | { kind: "missing" };

/** When an ID token with a lifetime of `expiresIn` seconds expires. The default is an hour. */
export const expiryOf = (expiresIn: unknown, issuedAt: number) => issuedAt + (number(expiresIn) || 3600) * 1000;

function asTokens(value: unknown): AuthTokens | null {
  const { idToken, accessToken, refreshToken, expiresAt } = record(value);
  const whole = [idToken, accessToken, refreshToken].every((token) => typeof token === "string");
  return whole && typeof expiresAt === "number" ? (value as AuthTokens) : null;
}

export const parseTokens = (json: string) => asTokens(parseJson(json));

/** The valid token sets in a JSON object that stores them by account. */
export const parseTokenSets = (json: string) =>
  Object.entries(record(parseJson(json))).flatMap(([sub, value]) => {
    const tokens = asTokens(value);
    return tokens ? [{ sub, tokens }] : [];
  });

/** A token's payload. Its signature isn't checked: services do that. */
export function decodeJwt(token: string): Raw {
  try {
    const bytes = atob((token.split(".")[1] ?? "").replace(/-/g, "+").replace(/_/g, "/"));
    return record(JSON.parse(utf8(bytes)));
  } catch {
    return {};
  }
}

/** Decodes a string of bytes as UTF-8. Invalid UTF-8 is returned unchanged. */
function utf8(bytes: string) {
  try {
    return decodeURIComponent(bytes.replace(/./gs, (byte) => `%${byte.charCodeAt(0).toString(16).padStart(2, "0")}`));
  } catch {
    return bytes;
  }
}

export function claimsOf(idToken: string) {
  const { sub, email } = decodeJwt(idToken);
  return text(sub) ? { sub: text(sub), email: text(email) || undefined } : null;
}

/** When the token was issued, in seconds by the service's clock. */
export const issuedAt = ({ idToken }: AuthTokens) => number(decodeJwt(idToken).iat);

export const groupsOf = (idToken: string) => {
  const groups = decodeJwt(idToken)["cognito:groups"];
  return Array.isArray(groups) ? groups.filter((group): group is string => typeof group === "string") : [];
};

export function providerOf(idToken: string) {
  const [first] = list(decodeJwt(idToken).identities, (identity) => identity);
  const name = text(first?.providerName).toLowerCase();
  if (name.startsWith("google")) return "google";
  return name.startsWith("signinwithapple") ? "apple" : undefined;
}
