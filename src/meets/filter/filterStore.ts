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

/**
 * The current load. After a newer load, or once the member applies a filter, responses to earlier ones are discarded.
 */
let latestLoad: { failed: boolean; done?: Promise<void> } | null = null;

/** Resets to the defaults first, so that another account's filter is never used. Never rejects. */
export async function loadSavedMeetFilters(signedIn: boolean) {
  const load: NonNullable<typeof latestLoad> = { failed: false };
  latestLoad = load;
  patchMeetFilterState({ signedIn, prefs: defaultMeetFilters() });
  if (!signedIn) return;
  load.done = readSaved(load, activeSub()).then(() => {
    load.done = undefined;
  });
  await load.done;
}

async function readSaved(load: NonNullable<typeof latestLoad>, memberId: string | null) {
  try {
    const prefs = normalizeMeetFilters(await withTimeout(SENDING_MS, getMyMeetFilters()), todayYmd());
    if (latestLoad === load && activeSub() === memberId) patchMeetFilterState({ prefs });
  } catch {
    load.failed = true;
  }
}

export async function retrySavedMeetFilters() {
  if (latestLoad?.failed) await loadSavedMeetFilters(store.get().signedIn);
}

/**
 * Applies a change at once. If the saved filter is still loading, the change is applied on top of it afterwards.
 * Resolves to false when the change couldn't be saved.
 */
export async function changeMeetFilterPrefs(change: (prefs: MeetFilterPrefs) => MeetFilterPrefs) {
  if (latestLoad?.failed) void loadSavedMeetFilters(store.get().signedIn);
  const load = latestLoad;
  if (load?.done) {
    patchMeetFilterState({ prefs: change(store.get().prefs) });
    await load.done;
    if (load.failed) return false;
    if (latestLoad !== load) return true; // Another account is active, or a filter was applied since
  }
  return applyMeetFilterPrefs(change(store.get().prefs));
}

/** Applies the filter at once. Resolves to false when it couldn't be saved. */
export async function applyMeetFilterPrefs(prefs: MeetFilterPrefs) {
  const before = store.get();
  patchMeetFilterState({ prefs });
  if (!before.signedIn || sameMeetFilters(before.prefs, prefs)) return true;
  latestLoad = null;
  return withTimeout(SENDING_MS, saveMyMeetFilters(sameMeetFilters(prefs, defaultMeetFilters()) ? null : prefs)).then(
    () => true,
    () => false,
  );
}
