import { memberCache } from "@/lib/memberCache";
import type { DayPick } from "./nights.rules";

// The meet page acts on a selection at once, so it must not outlive the account that made it.
const slot = memberCache<DayPick>();

/** Passes the selected days to the meet page, replacing any earlier selection. */
export function putDayPick(pick: DayPick) {
  slot.clear();
  slot.set(pick.meetId, { ...pick, add: [...pick.add], remove: [...pick.remove] });
}

/** Returns and removes this meet's selection. A selection for another meet stays. */
export function takeDayPick(meetId: string) {
  const pick = slot.get(meetId) ?? null;
  slot.delete(meetId);
  return pick;
}
