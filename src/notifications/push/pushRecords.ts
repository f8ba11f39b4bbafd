import type { SecureKeychain } from "@/identity/secureItems";
import { parseJson, record, text } from "@/lib/read";
import { serialQueue } from "@/lib/serialQueue";

/** Stores, for each account, the device token that the service must still remove. */
export const PENDING_UNREGISTER_KEY = "zv.push.unregister.v1";
/** Stores, for each account, the device token that was last registered. */
export const REGISTERED_KEY = "zv.push.registered.v1";

export type PushUnregisterDeps = {
  keychain: Pick<SecureKeychain, "read" | "write" | "remove">;
  deviceToken: () => Promise<string | null>;
  /** Sends the removal and resolves to the response's status. */
  remove: (idToken: string, token: string) => Promise<number>;
};

/** Device tokens by account id. */
type Tokens = Map<string, string>;

function parsePending(json: string): Tokens {
  const entries = Object.entries(record(parseJson(json))).map(([sub, token]) => [sub, text(token)] as const);
  return new Map(entries.filter(([sub, token]) => sub && token));
}

const ignore = () => {};

export function createPushUnregister({ keychain, deviceToken, remove }: PushUnregisterDeps) {
  const inTurn = serialQueue();

  async function read(key: string): Promise<Tokens> {
    const entry = await keychain.read(key);
    if (entry.state === "unreadable") throw new Error("push records unreadable");
    return entry.state === "value" ? parsePending(entry.value) : new Map();
  }

  /** Without a `token`, deletes the account's entry. */
  async function put(key: string, sub: string, token?: string) {
    const tokens = await read(key);
    if (tokens.get(sub) === token) return;
    if (token) tokens.set(sub, token);
    else tokens.delete(sub);
    await (tokens.size ? keychain.write(key, JSON.stringify(Object.fromEntries(tokens))) : keychain.remove(key));
  }

  async function forget(sub: string) {
    await put(PENDING_UNREGISTER_KEY, sub);
    await put(REGISTERED_KEY, sub);
  }

  async function noteRemoval(sub: string) {
    const pending = await read(PENDING_UNREGISTER_KEY);
    const registered = await read(REGISTERED_KEY);
    const token = pending.get(sub) ?? registered.get(sub) ?? (await deviceToken());
    if (token) await put(PENDING_UNREGISTER_KEY, sub, token).catch(ignore);
    return token;
  }

  return {
    /** Rejects until the service has removed the token; the removal then stays stored for a retry. */
    async unregister(sub: string, idToken: string | null, giveUp = false) {
      if (giveUp) return inTurn(() => forget(sub));
      const token = await inTurn(() => noteRemoval(sub));
      if (!token) return;
      if (!idToken) throw new Error("no token to speak for the account yet — noted for the retry");
      const status = await remove(idToken, token);
      if (status < 200 || status > 299) throw new Error(`push-tokens DELETE ${status}`);
      await inTurn(() => forget(sub)).catch(ignore);
    },
    /** A new registration cancels the account's pending removal. */
    registered: (sub: string, token: string) =>
      inTurn(async () => {
        await put(REGISTERED_KEY, sub, token);
        await put(PENDING_UNREGISTER_KEY, sub);
      }).catch(ignore),
  };
}
