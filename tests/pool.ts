import { CognitoError } from "@/identity/failures.rules";

const encode = (claims: object) => Buffer.from(JSON.stringify(claims)).toString("base64url");

/** As long as real ones, so that a set doesn't fit one entry of a phone's keychain. */
const FILLER = "secret".repeat(150);

/** A small identity service whose sessions tests can end, and whose line they can cut. */
export function makePool(now: () => number) {
  const sessions = new Map<string, { sub: string; ended: boolean }>();
  let count = 0;
  const idToken = (sub: string) => {
    const iat = Math.floor(now() / 1000);
    return `h.${encode({ sub, email: `${sub}@secret.example`, iat, n: ++count, FILLER })}.s`;
  };

  const pool = {
    /** How a refresh or revoke fails. */
    failure: null as Error | null,
    /** Whether each refresh uses its token up and gives a new one. */
    rotates: false,
    asked: [] as string[],
    startSession(sub: string) {
      const refreshToken = `secret-${++count}`;
      sessions.set(refreshToken, { sub, ended: false });
      return { idToken: idToken(sub), accessToken: FILLER, refreshToken, expiresAt: now() + 3_600_000 };
    },
    endSessions(sub: string) {
      for (const session of sessions.values()) if (session.sub === sub) session.ended = true;
    },
    isOver: (refreshToken: string) => sessions.get(refreshToken)?.ended ?? true,

    async cognito(operation: string, body: object) {
      pool.asked.push(operation);
      await null;
      if (pool.failure) throw pool.failure;
      const { AuthParameters, Token } = body as { AuthParameters?: { REFRESH_TOKEN: string }; Token?: string };
      const session = sessions.get(AuthParameters?.REFRESH_TOKEN ?? Token ?? "");
      if (operation === "RevokeToken") {
        if (session) session.ended = true;
        return {};
      }
      if (!session || session.ended) {
        const detail = "Refresh Token has been revoked";
        throw new CognitoError("Wrong", "NotAuthorizedException", 400, null, detail);
      }
      const renewed = { IdToken: idToken(session.sub), AccessToken: FILLER, ExpiresIn: 3600 };
      if (!pool.rotates) return { AuthenticationResult: renewed };
      session.ended = true;
      return { AuthenticationResult: { ...renewed, RefreshToken: pool.startSession(session.sub).refreshToken } };
    },
  };
  return pool;
}
