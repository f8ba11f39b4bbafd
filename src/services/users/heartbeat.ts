import { getUser, onAuthChange } from "@/identity/auth";
import { record } from "@/lib/read";
import { isActive, onAppState } from "@/platform/appState";
import { authedRaw } from "../client";
import { createHeartbeat } from "./heartbeatEngine";
import { getSharedMe } from "./me";

let stop: (() => void) | null = null;

/** Tells the users service that the member is online, while they are and allow it to be shown. */
export function startPresence() {
  if (stop) return;
  const send = () => authedRaw("/me/heartbeat", { method: "POST" });
  const heartbeat = createHeartbeat({ send, now: Date.now, setInterval, clearInterval });
  // Counters that identify the newest read of the account and of its privacy settings: older responses are discarded.
  let accounts = 0;
  let settings = 0;

  async function readPrivacy() {
    settings += 1;
    const newest = [accounts, settings].join();
    const me = await getSharedMe().catch(() => null);
    if (me && newest === [accounts, settings].join()) {
      heartbeat.setShown(record(me.privacy).showOnlineStatus !== false);
    }
  }

  async function readAccount() {
    accounts += 1;
    const newest = accounts;
    const user = await getUser().catch(() => null);
    if (newest !== accounts) return;
    heartbeat.setUser(user?.sub);
    if (user) readPrivacy();
  }

  heartbeat.setForeground(isActive());
  const stopListening = [
    onAppState((state) => {
      if (state === "active" && heartbeat.needsShown) readPrivacy();
      heartbeat.setForeground(state === "active");
    }),
    onAuthChange(readAccount),
  ];
  readAccount();

  stop = () => {
    for (const end of stopListening) end();
    accounts += 1;
    heartbeat.stop();
  };
}

export function stopPresence() {
  stop?.();
  stop = null;
}
