import { activeSub } from "@/identity/auth";
import { within } from "@/lib/deadline";
import { record } from "@/lib/read";
import { getNotificationSettingsBundle } from "@/services/notifications";
import { getMe } from "@/services/users/me";
import { useLoad } from "@/ui/load/useLoad";
import { adoptServerMapTheme } from "@/ui/places/mapTheme";
import { staffAlertPrefsOf, staffAlertsMetaOf } from "../staff/prefs.rules";

/** Below `useLoad`'s own limit, so that the page opens also when a source hangs. */
const SOURCE_MS = 20_000;

const orNull = <T>(source: Promise<T>) => within(SOURCE_MS, source).catch(() => null);

let loads = 0;

/** Either source may fail without stopping the other. */
async function loadSettings() {
  const sub = activeSub();
  const [me, bundle] = await Promise.all([orNull(getMe()), orNull(getNotificationSettingsBundle())]);
  if (me && sub === activeSub()) void adoptServerMapTheme(record(me.preferences).mapTheme);
  return {
    /** The sections hold their own state, and start anew with each load. */
    key: ++loads,
    me,
    bundleFailed: !bundle,
    settings: bundle?.settings ?? record(me?.notificationPreferences),
    staffAlerts: staffAlertsMetaOf(bundle?.staffAlerts),
    staffPrefs: staffAlertPrefsOf(bundle?.settings),
  };
}

export const useSettings = () => useLoad(loadSettings, []);
