import { activeSub } from "@/identity/auth";
import { joinLeave } from "@/lib/leave";
import { list, number, record, text } from "@/lib/read";
import { serialQueue } from "@/lib/serialQueue";
import { read, remove, write } from "@/platform/secureStore";
import { revokeLocationShare } from "@/services/lobbies";

/** A follow-me link: whoever has it sees where the member is, until it expires. */
export type LocationShare = { token: string; expiresAt: number };
type Ended = LocationShare & { sub: string };

const KEY = "zv.locshare.v1";
// Links that were ended here while the service couldn't be told.
const ENDED_KEY = "zv.locshare.ended.v1";

const parse = (value: string | null): unknown => JSON.parse(value ?? "null");

export async function rememberLocationShare(share: LocationShare | null) {
  const done = share ? write(KEY, JSON.stringify({ token: share.token, expiresAt: share.expiresAt })) : remove(KEY);
  await done.catch(() => {}); // a locked store keeps what it has
}

export async function activeLocationShare(): Promise<LocationShare | null> {
  try {
    const stored = await read(KEY);
    if (!stored) return null;
    const { token, expiresAt } = record(parse(stored));
    if (text(token) && number(expiresAt) > Date.now()) return { token: text(token), expiresAt: number(expiresAt) };
    await rememberLocationShare(null);
  } catch {}
  return null;
}

async function readEnded() {
  const ended = list<Ended>(parse(await read(ENDED_KEY)), ({ sub, token, expiresAt }) => ({
    sub: text(sub),
    token: text(token),
    expiresAt: number(expiresAt),
  }));
  return ended.filter(({ expiresAt }) => expiresAt > Date.now());
}

const inTurn = serialQueue();

/** Tells the service of the active member's ended links; those it can't be told of stay on the list. */
export const revokeEndedShares = () =>
  inTurn(async () => {
    const ended = await readEnded();
    if (!ended.length) return;
    const kept: Ended[] = [];
    for (const share of ended) {
      const gone =
        share.sub === activeSub() &&
        (await revokeLocationShare(share.token).then(
          () => true,
          () => false,
        ));
      if (!gone) kept.push(share);
    }
    if (kept.length) await write(ENDED_KEY, JSON.stringify(kept));
    else await remove(ENDED_KEY);
  }).catch(() => {}); // the next start tries again

/** The link stops here at once, and at the service as soon as that can be reached. */
export async function endLocationShare() {
  const [share, sub] = [await activeLocationShare(), activeSub()];
  if (!share || !sub) return;
  await inTurn(async () => write(ENDED_KEY, JSON.stringify([...(await readEnded()), { sub, ...share }]))).catch(
    () => {},
  );
  await rememberLocationShare(null);
  await revokeEndedShares();
}

joinLeave({ blocker: "followMe", running: async () => !!(await activeLocationShare()), end: endLocationShare });
