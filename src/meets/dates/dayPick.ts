import { memberCache } from "@/lib/memberCache";
import type { DayPick } from "./nights.rules";

// The meet page acts on a pick at once, so a pick must not outlive the account that made it.
const slot = memberCache<DayPick>();

/** Hands the picked days to the meet page, in place of any earlier pick. */
export function putDayPick(pick: DayPick) {
  slot.clear();
  slot.set(pick.meetId, { ...pick, add: [...pick.add], remove: [...pick.remove] });
}

/** The pick for this meet, once. A pick for another meet stays. */
export function takeDayPick(meetId: string) {
  const pick = slot.get(meetId) ?? null;
  slot.delete(meetId);
  return pick;
}
