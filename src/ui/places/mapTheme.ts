import { activeSub } from "@/identity/auth";
import { SENDING_MS, withDeadline } from "@/lib/deadline";
import { retryMayHelp } from "@/lib/errors";
import { record } from "@/lib/read";
import { serialQueue } from "@/lib/serialQueue";
import { read, write } from "@/platform/secureStore";
import { asThisMember } from "@/services/request";
import { getMe, updateMe } from "@/services/users/me";
import { type MapTheme, parseMapTheme } from "./mapLight.rules";

const KEY = "zv.mapTheme.v1";
const REFRESH_MS = 600_000;

let theme: MapTheme | null = null;
let deviceRead: Promise<void> | undefined;
let chosenOnDevice = false;
/** The account whose theme is active: it must not be saved to another account that has none. */
let owner: string | null = null;
/** Counts the member's choices: responses and errors from before the latest choice are discarded. */
let choices = 0;
/** The theme to restore when a save fails. */
let settled: MapTheme = "auto";
let saving = 0;
let lastRefresh = 0;
const listeners = new Set<(theme: MapTheme) => void>();
const inTurn = serialQueue();

export const currentMapTheme = () => theme ?? "auto";

export function onMapTheme(listener: (theme: MapTheme) => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function announce(next: MapTheme) {
  theme = next;
  for (const listener of [...listeners]) {
    try {
      listener(next);
    } catch {} // one failing listener must not stop the others
  }
}

const store = (next: MapTheme) => write(KEY, next).catch(() => {});
const storedTheme = async () => record((await getMe()).preferences).mapTheme;

async function save(mapTheme: MapTheme) {
  try {
    await withDeadline(SENDING_MS, (signal) => updateMe({ preferences: { mapTheme } }, signal), asThisMember());
  } catch (error) {
    // A save that got no response may have been carried out.
    if (!retryMayHelp(error) || (await storedTheme().catch(() => null)) !== mapTheme) throw error;
  }
}

function readDevice() {
  deviceRead ??= read(KEY).then(
    (stored) => {
      const chosen = parseMapTheme(stored);
      if (chosen) chosenOnDevice = true;
      if (chosen && !theme) announce(chosen);
    },
    () => {},
  );
  return deviceRead;
}

export async function getMapTheme() {
  await readDevice();
  void refreshMapTheme();
  return currentMapTheme();
}

export async function refreshMapTheme(force = false) {
  if (!force && Date.now() - lastRefresh < REFRESH_MS) return;
  lastRefresh = Date.now();
  const before = choices;
  const me = await getMe().catch(() => null);
  if (me && choices === before && me.id === activeSub()) await adoptServerMapTheme(record(me.preferences).mapTheme);
}

/** Applies the account's theme. If the account has none, saves the one chosen on this device to it. */
export async function adoptServerMapTheme(value: unknown) {
  if (saving) return;
  lastRefresh = Date.now();
  const sub = activeSub();
  const adopted = parseMapTheme(value);
  if (adopted) {
    owner = sub;
    if (adopted !== theme) announce(adopted);
    return store(adopted);
  }
  await readDevice();
  if (!chosenOnDevice || !theme || (owner ?? sub) !== activeSub()) return;
  owner = sub;
  await save(theme).catch(() => {});
}

/** Applies the theme at once. If saving to the account fails, it restores the previous one and rejects. */
export async function setMapTheme(next: MapTheme) {
  if (!saving) settled = currentMapTheme();
  const mine = ++choices;
  const sub = activeSub();
  owner = sub;
  chosenOnDevice = true;
  saving++;
  announce(next);
  void store(next);
  try {
    await inTurn(async () => (activeSub() === sub ? save(next) : undefined));
    settled = next;
    lastRefresh = Date.now();
  } catch (error) {
    if (mine === choices) {
      announce(settled);
      void store(settled);
    }
    throw error;
  } finally {
    saving--;
  }
}
