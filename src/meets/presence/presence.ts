// Lets the meets service verify that a member attended a meet. Each cycle sends an empty ping, followed by one with the
// position only if the service asks for it. It runs only in the foreground, and failures aren't shown.
import { hiddenOnLiveMap } from "@/cruise/live/visibility";
import { isInsideAnyZone, readZones } from "@/cruise/zones/zones";
import { getUser, onAuthChange } from "@/identity/auth";
import { SENDING_MS, withTimeout } from "@/lib/deadline";
import { isActive, onAppState } from "@/platform/appState";
import { mayLocate, recentFix } from "@/platform/location";
import { postPresencePing } from "@/services/meets/presence";
import { getSharedMe } from "@/services/users/me";
import { nextPingMs, presenceVerdict } from "./presence.rules";

const RETRY_SEC = 600;
const FIX_MAX_AGE_MS = 120_000;

const subscriptions: (() => void)[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
let signedIn = false;
/** The member's `verifyMeetPresence` setting; null until their profile has loaded. */
let enabled: boolean | null = null;
let running = false;
/** Incremented when the account changes and when stopping, which cancels the running cycle. */
let generation = 0;

const clear = () => clearTimeout(timer);

function schedule(ms: number) {
  clear();
  timer = setTimeout(tick, ms);
}

/** Uses an existing permission, but never requests one. */
async function fixIfAllowed() {
  try {
    const fix = (await mayLocate()) ? await withTimeout(SENDING_MS, recentFix(FIX_MAX_AGE_MS)) : null;
    return fix && Number.isFinite(fix.lat) && Number.isFinite(fix.lng) ? fix : null;
  } catch {
    return null;
  }
}

async function sendPosition(isCurrent: () => boolean) {
  const fix = await fixIfAllowed();
  const read = await readZones().catch(() => null);
  const zones = read?.state === "ok" ? read.zones : null;
  const verdict = () =>
    presenceVerdict({
      signedIn,
      foreground: isActive(),
      enabled,
      serverWantsLocation: true,
      locationAllowed: !!fix,
      zonesReadable: !!zones,
      insideZone: fix && zones && isInsideAnyZone(zones, fix.lat, fix.lng, Date.now(), fix.accuracy),
      hiddenOnMap: hiddenOnLiveMap(),
    });
  if (!fix) return;
  const accuracy = fix.accuracy === null ? undefined : Math.round(fix.accuracy);
  await postPresencePing({ lat: fix.lat, lng: fix.lng, accuracy }, () => isCurrent() && verdict() === "send");
}

async function cycle(isCurrent: () => boolean) {
  clear();
  if (!signedIn || !isActive()) return;
  if (enabled === null) {
    const me = await withTimeout(SENDING_MS, getSharedMe()).catch(() => null);
    if (!isCurrent()) return;
    // The member may have changed the setting while the profile was loading.
    if (me) enabled ??= me.privacy?.verifyMeetPresence !== false;
  }
  if (!enabled) return;

  const answer = await postPresencePing({}, () => isCurrent() && isActive());
  if (!isCurrent()) return;
  if (answer?.optedOut) {
    enabled = false;
    return;
  }
  if (answer?.wantsLocation) await sendPosition(isCurrent);
  if (isCurrent()) schedule(nextPingMs(answer ? answer.nextPingSec : RETRY_SEC));
}

async function tick() {
  if (running) return;
  const started = generation;
  running = true;
  await cycle(() => generation === started).finally(() => {
    running = false;
  });
  // While this cycle ran, the first cycle of a new account was skipped.
  if (generation !== started) tick();
}

function forgetUser() {
  generation++;
  signedIn = false;
  enabled = null;
  clear();
}

async function refreshUser() {
  forgetUser();
  const started = generation;
  const user = await getUser().catch(() => null);
  if (generation !== started) return;
  signedIn = !!user;
  tick();
}

export function startMeetPresence() {
  if (subscriptions.length) return;
  subscriptions.push(
    onAppState((state) => (state === "active" ? tick() : clear())),
    onAuthChange(refreshUser),
  );
  refreshUser();
}

export function stopMeetPresence() {
  for (const unsubscribe of subscriptions.splice(0)) unsubscribe();
  forgetUser();
}

/** Call it when the member changes the setting, and again with the old value when saving fails. */
export function meetPresenceSettingChanged(on: boolean) {
  enabled = on;
  if (on) tick();
  else clear();
}
