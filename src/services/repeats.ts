import { activeSub } from "@/identity/auth";
import { isRecent } from "@/lib/numbers";
import { randomId } from "@/platform/crypto";

/** Sent again later than this, the same words are more likely meant a second time. */
const REPEAT_MS = 600_000;
const MOST = 50;

type Unanswered = { member: string | null; url: string; body: unknown; key: string; at: number };

let unanswered: Unanswered[] = [];

/** The key of an earlier request like this one that got no answer, which this one then repeats. Else a new key. */
function keyFor(member: string | null, url: string, body: unknown) {
  const earlier = unanswered.find(
    (one) => one.member === member && one.url === url && one.body === body && isRecent(one.at, REPEAT_MS, Date.now()),
  );
  unanswered = unanswered.filter((one) => one !== earlier);
  return earlier?.key ?? randomId();
}

/**
 * Sends a POST with a key by which a service recognises it when it comes again because its answer was lost. `send`
 * resolves to whether an answer came, beside that answer. A `fresh` one never repeats another.
 */
export async function sendOnce<T extends { answered: boolean }>(
  { url, body, fresh }: { url: string; body: unknown; fresh?: boolean },
  send: (key: string) => Promise<T>,
) {
  const member = activeSub();
  const key = fresh ? randomId() : keyFor(member, url, body);
  const keep = () => {
    if (!fresh) unanswered = [...unanswered, { member, url, body, key, at: Date.now() }].slice(-MOST);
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

const uploads = new WeakMap<object, string>();

/** The address of a picked file. Another upload's address would make a repeated request a new one. */
export async function uploadedOnce(file: object, upload: () => Promise<string>) {
  const url = uploads.get(file) ?? (await upload());
  uploads.set(file, url);
  return url;
}
