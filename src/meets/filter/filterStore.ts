// State shared by the Meets tab and its filter screen.
import { activeSub } from "@/identity/auth";
import { SENDING_MS, withTimeout } from "@/lib/deadline";
import type { LatLng } from "@/lib/distance";
import { memberStore } from "@/lib/memberCache";
import { useStore } from "@/lib/store";
import { getMyMeetFilters, saveMyMeetFilters } from "@/services/users/me";
import { todayYmd } from "@/ui/time/days.rules";
import type { Meet } from "../meet.rules";
import { defaultMeetFilters, type MeetFilterPrefs, normalizeMeetFilters, sameMeetFilters } from "./prefs.rules";

export type MeetFilterState = {
  prefs: MeetFilterPrefs;
  /** The upcoming meets from the tab's last load. */
  pool: Meet[];
  origin: LatLng | null;
  originSource: "home" | "here" | null;
  /** The member's home country. */
  country: string;
  signedIn: boolean;
};

const store = memberStore<MeetFilterState>({
  prefs: defaultMeetFilters(),
  pool: [],
  origin: null,
  originSource: null,
  country: "",
  signedIn: false,
});

export const getMeetFilterState = store.get;
export const patchMeetFilterState = (patch: Partial<MeetFilterState>) => store.set({ ...store.get(), ...patch });
export const useMeetFilterState = () => useStore(store, (state) => state);

type Change = (prefs: MeetFilterPrefs) => MeetFilterPrefs;

/**
 * The saved filter until it has loaded, also after a failure, and what the member has changed meanwhile. Null once it is
 * known. A newer load, or a whole filter that is applied, replaces it.
 */
let unread: { changes: Change[]; reading?: Promise<boolean> } | null = null;

/** Resets to the defaults first, so that another account's filter is never used. Never rejects. */
export async function loadSavedMeetFilters(signedIn: boolean) {
  unread = signedIn ? { changes: [] } : null;
  patchMeetFilterState({ signedIn, prefs: defaultMeetFilters() });
  await retrySavedMeetFilters();
}

/** Does nothing once the saved filter is known. */
export async function retrySavedMeetFilters() {
  if (unread) await readSaved(unread);
}

/** Resolves to false when the filter couldn't be loaded, or a change to it couldn't be saved. */
function readSaved(load: NonNullable<typeof unread>) {
  load.reading ??= readOnce(load).finally(() => {
    load.reading = undefined;
  });
  return load.reading;
}

async function readOnce(load: NonNullable<typeof unread>) {
  const memberId = activeSub();
  const saved = await withTimeout(SENDING_MS, getMyMeetFilters()).catch(() => undefined);
  if (unread !== load || activeSub() !== memberId) return true;
  if (saved === undefined) return false;
  const prefs = normalizeMeetFilters(saved, todayYmd());
  patchMeetFilterState({ prefs });
  unread = null;
  return applyMeetFilterPrefs(load.changes.reduce((now, change) => change(now), prefs));
}

/**
 * Applies a change at once. While the saved filter isn't known, the change is kept, and applied on top of it afterwards.
 * Resolves to false when the change couldn't be saved.
 */
export async function changeMeetFilterPrefs(change: Change) {
  const prefs = change(store.get().prefs);
  if (!unread) return applyMeetFilterPrefs(prefs);
  unread.changes.push(change);
  patchMeetFilterState({ prefs });
  return readSaved(unread);
}

/** Applies a whole filter at once. Resolves to false when it couldn't be saved. */
export async function applyMeetFilterPrefs(prefs: MeetFilterPrefs) {
  const before = store.get();
  patchMeetFilterState({ prefs });
  if (!before.signedIn || sameMeetFilters(before.prefs, prefs)) return true;
  unread = null;
  return withTimeout(SENDING_MS, saveMyMeetFilters(sameMeetFilters(prefs, defaultMeetFilters()) ? null : prefs)).then(
    () => true,
    () => false,
  );
}
