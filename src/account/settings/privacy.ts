import { activeSub } from "@/identity/auth";
import { SENDING_MS, withDeadline } from "@/lib/deadline";
import { record } from "@/lib/read";
import { serialQueue } from "@/lib/serialQueue";
import type { ATTENDED_PRIVACY_KEY } from "@/meets/attended/attended.rules";
import { meetPresenceSettingChanged } from "@/meets/presence/presence";
import { applyShareChoice } from "@/services/analytics";
import { authedRaw } from "@/services/client";
import { type Me, updateMe } from "@/services/users/me";
import { createSwitches } from "./switches";

/** "isPublic" is a field of the profile, the others are flags of its `privacy`. */
export type PrivacyKey =
  | "isPublic"
  | "showLevel"
  | "showConnections"
  | "showLocation"
  | typeof ATTENDED_PRIVACY_KEY
  | "verifyMeetPresence"
  | "showOnlineStatus"
  | "readReceipts"
  | "shareUsageAnalytics";

/** Two switches also act on this phone, before they are saved. Only `resumePings` comes after. */
function applyOnPhone(key: PrivacyKey, on: boolean) {
  if (key === "verifyMeetPresence" && !on) meetPresenceSettingChanged(false);
  if (key === "shareUsageAnalytics") void applyShareChoice(on);
}

/** Each write carries the whole record, so they go one at a time: one that overtook another would undo its flag. */
export function createPrivacy(me: Me | null, onFailure: () => void) {
  const sub = activeSub();
  const inTurn = serialQueue();
  let saved = record(me?.privacy);

  async function write(key: PrivacyKey, on: boolean, signal: AbortSignal) {
    if (activeSub() !== sub) return;
    if (key === "isPublic") {
      await authedRaw("/toggle-privacy", { method: "POST", body: JSON.stringify({ isPrivate: !on }), signal });
      saved = {
        ...saved,
        profileVisibility: on ? "PUBLIC" : "PRIVATE",
        showEmail: false,
        showGarage: on,
        showBuilds: on,
      };
    } else {
      const privacy = { ...saved, [key]: on };
      await updateMe({ privacy }, signal);
      saved = privacy;
    }
    if (on) resumePings(key);
  }

  const { changes, set } = createSwitches<PrivacyKey>({
    save: (key, on) => inTurn(() => withDeadline(SENDING_MS, (signal) => write(key, on, signal))),
    onFailure(key) {
      applyOnPhone(key, isOn(key));
      resumePings(key);
      onFailure();
    },
  });

  function isOn(key: PrivacyKey, changed = changes.get()): boolean {
    return changed[key] ?? (key === "isPublic" ? me?.isPublic : record(me?.privacy)[key]) !== false;
  }

  /** A ping that overtook the save would meet the old value, and the service would turn the pings off again. */
  function resumePings(key: PrivacyKey) {
    if (key === "verifyMeetPresence" && isOn(key)) meetPresenceSettingChanged(true);
  }

  function flip(key: PrivacyKey) {
    const on = !isOn(key);
    applyOnPhone(key, on);
    return set(key, on);
  }

  return { changes, isOn, flip };
}
