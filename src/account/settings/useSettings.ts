import { activeSub } from "@/identity/auth";
import { withTimeout } from "@/lib/deadline";
import { record } from "@/lib/read";
import { staffAlertPrefsOf, staffAlertsMetaOf } from "@/moderation/alerts/prefs.rules";
import { getNotificationSettingsBundle } from "@/services/notifications";
import { getMe, type Me } from "@/services/users/me";
import { useLoad } from "@/ui/load/useLoad";
import { useOnReturn } from "@/ui/navigation/useOnReturn";
import { adoptServerMapTheme } from "@/ui/places/mapTheme";

/** Shorter than `useLoad`'s timeout, so that the page still opens when one request hangs. */
const SOURCE_MS = 20_000;

const orNull = <T>(source: Promise<T>) => withTimeout(SOURCE_MS, source).catch(() => null);

let loads = 0;

type Sources = { me: Me | null; bundle: Awaited<ReturnType<typeof getNotificationSettingsBundle>> | null };

/** Either request may fail without the other; its previous result is then kept. */
async function loadSettings(before?: Sources) {
  const sub = activeSub();
  const [newMe, newBundle] = await Promise.all([orNull(getMe()), orNull(getNotificationSettingsBundle())]);
  if (newMe && sub === activeSub()) void adoptServerMapTheme(record(newMe.preferences).mapTheme);
  const me = newMe ?? before?.me ?? null;
  const bundle = newBundle ?? before?.bundle ?? null;
  return {
    /** Remounts the sections after each load, since they hold their own state. */
    key: ++loads,
    me,
    bundle,
    bundleFailed: !bundle,
    settings: bundle?.settings ?? record(me?.notificationPreferences),
    staffAlerts: staffAlertsMetaOf(bundle?.staffAlerts),
    staffPrefs: staffAlertPrefsOf(bundle?.settings),
  };
}

export function useSettings() {
  const load = useLoad<Awaited<ReturnType<typeof loadSettings>>>(loadSettings, []);

  // A car added on another screen changes what the member can be shown as. The other sections keep their state.
  useOnReturn(async () => {
    const me = await orNull(load.ask(getMe));
    if (!me) return;
    const { memberTypeSetting } = me;
    load.update((held) => ({ ...held, me: held.me && { ...held.me, memberTypeSetting } }));
  });
  return load;
}
