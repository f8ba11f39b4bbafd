import { list, number, parseJson, type Raw, record, text } from "@/lib/read";

export type AuthTokens = {
  idToken: string;
  accessToken: string;
  refreshToken: string;
  /** When the ID token expires. */
  expiresAt: number;
};

/** How a refresh went. "dead": the session is over, "missing": there are no tokens. */
export type RefreshOutcome =
  { kind: "ok"; tokens: AuthTokens } | { kind: "offline"; error: unknown } | { kind: "dead" } | { kind: "missing" };

/** When an ID token ends that lasts `expiresIn` seconds; an hour when the service doesn't say. */
export const expiryOf = (expiresIn: unknown, issuedAt: number) => issuedAt + (number(expiresIn) || 3600) * 1000;

function asTokens(value: unknown): AuthTokens | null {
  const { idToken, accessToken, refreshToken, expiresAt } = record(value);
  const whole = [idToken, accessToken, refreshToken].every((token) => typeof token === "string");
  return whole && typeof expiresAt === "number" ? (value as AuthTokens) : null;
}

export const parseTokens = (json: string) => asTokens(parseJson(json));

/** The valid ones of the token sets that a JSON object keeps by account. */
export const parseTokenSets = (json: string) =>
  Object.entries(record(parseJson(json))).flatMap(([sub, value]) => {
    const tokens = asTokens(value);
    return tokens ? [{ sub, tokens }] : [];
  });

/** What a token says. It is read, not checked: that is for the services. */
export function decodeJwt(token: string): Raw {
  try {
    const bytes = atob((token.split(".")[1] ?? "").replace(/-/g, "+").replace(/_/g, "/"));
    return record(JSON.parse(utf8(bytes)));
  } catch {
    return {};
  }
}

/** Each character of `bytes` is one byte; bytes that are no UTF-8 stay as they are. */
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

/** By the service's clock, in seconds. */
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
