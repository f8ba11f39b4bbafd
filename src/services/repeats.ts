import { activeSub } from "@/identity/auth";
import { isRecent } from "@/lib/numbers";
import { randomId } from "@/platform/crypto";

/** After this time, the same body is taken for a new request instead of a retry. */
const REPEAT_MS = 600_000;
const MOST = 50;

type Sent = { url: string; body: unknown; turnOn?: boolean };
type Unanswered = Sent & { member: string | null; key: string; at: number };

let unanswered: Unanswered[] = [];

/**
 * The key of an identical earlier request that got no response, which makes this one a retry of it. Otherwise a new
 * key. An unlike has the same address and body as the like before it, but isn't a retry of it.
 */
function keyFor(member: string | null, { url, body, turnOn }: Sent) {
  const earlier = unanswered.find(
    (one) => one.member === member && one.url === url && one.body === body && isRecent(one.at, REPEAT_MS, Date.now()),
  );
  unanswered = unanswered.filter((one) => one !== earlier);
  return earlier && earlier.turnOn === turnOn ? earlier.key : randomId();
}

/**
 * Sends a POST with an idempotency key, so that the service recognises a retry after a lost response. `send` resolves
 * to the response, with `answered` telling whether there was one. A `fresh` request always gets a new key.
 */
export async function sendOnce<T extends { answered: boolean }>(
  { fresh, ...request }: Sent & { fresh?: boolean },
  send: (key: string) => Promise<T>,
) {
  const member = activeSub();
  // Some clients write a collection's address with a final slash, others without.
  const sent = { ...request, url: request.url.replace(/\/$/, "") };
  const key = fresh ? randomId() : keyFor(member, sent);
  const keep = () => {
    if (!fresh) unanswered = [...unanswered, { ...sent, member, key, at: Date.now() }].slice(-MOST);
  };
  try {
    const outcome = await send(key);
    if (!outcome.answered) keep();
    return outcome;
  } catch (error) {
    keep();
    throw error;
  }
}

/**
 * After a DELETE of something in a collection, an identical POST to that collection is a new request: a retry would
 * only get the earlier response again, and add nothing.
 */
export function forgetRepeats(deletedUrl: string) {
  const member = activeSub();
  unanswered = unanswered.filter((one) => one.member !== member || !deletedUrl.startsWith(`${one.url}/`));
}

const uploads = new WeakMap<object, string>();

/**
 * The address of a picked file, which is uploaded once: a second upload's address would change the body, and so make a
 * retry a new request.
 */
export async function uploadedOnce(file: object, upload: () => Promise<string>) {
  const url = uploads.get(file) ?? (await upload());
  uploads.set(file, url);
  return url;
}
