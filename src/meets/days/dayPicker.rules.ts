import { oneOf } from "@/lib/read";
import { shortDay, sortedDays } from "@/ui/time/days.rules";
import { meetHasEnded } from "@/ui/time/meetTime.rules";
import { time12 } from "@/ui/time/timeOfDay.rules";
import {
  changeDiff,
  hasDayChoice,
  type MeetNight,
  myNights,
  nightRowLabel,
  nightsOf,
  PICK_CHANGE_TITLE,
  PICK_GOING_TITLE,
  PICK_LEAVE_TITLE,
} from "../dates/nights.rules";
import type { Meet } from "../meet.rules";

/** Whether ticking a day adds it, keeps it or cancels it. */
export type PickMode = "going" | "change" | "leave";

export const pickModeOf = (param: unknown): PickMode => oneOf(["change", "leave"] as const, param) ?? "going";

export const PICK_TITLES = { going: PICK_GOING_TITLE, change: PICK_CHANGE_TITLE, leave: PICK_LEAVE_TITLE };

/** Includes the member's own days even when they are no longer among the meet's dates. */
function datesOffered(meet: Meet, mode: PickMode): { date: string; night?: MeetNight }[] {
  const nights = nightsOf(meet);
  if (mode === "going") return nights.map((night) => ({ date: night.date, night }));
  const byDate = new Map(nights.map((night) => [night.date, night]));
  const dates = sortedDays([...myNights(meet), ...(mode === "change" ? byDate.keys() : [])]);
  return dates.map((date) => ({ date, night: byDate.get(date) }));
}

/** The message to show instead of the picker when there is nothing to choose; null otherwise. */
export function nothingToPick(meet: Meet, mode: PickMode) {
  if (meetHasEnded(meet)) return { title: "This meet has ended", body: "Every date has passed." };
  if (hasDayChoice(meet) && datesOffered(meet, mode).length > 0) return null;
  return mode === "leave"
    ? { title: "No days to take off", body: "You're not going to any date still to come." }
    : { title: "No days left to pick", body: "Every date of this meet has passed." };
}

export function firstTicks(meet: Meet, mode: PickMode) {
  const mine = myNights(meet);
  if (mode === "change") return mine;
  const open = mode === "leave" ? mine : nightsOf(meet).flatMap(({ date }) => (mine.includes(date) ? [] : date));
  return open.length === 1 ? open : [];
}

export const toggleDay = (ticked: readonly string[], date: string) =>
  ticked.includes(date) ? ticked.filter((day) => day !== date) : [...ticked, date].sort();

export type DayRow = {
  date: string;
  day: string;
  detail: string;
  isFull: boolean;
  checked: boolean;
  /** Whether the member already attends on this day and can't change it in this mode. */
  locked: boolean;
  tag: "You're going" | "Going" | "Taking off" | "Waitlist" | null;
};

function tagOf(mode: PickMode, isMine: boolean, isTicked: boolean, isFull: boolean): DayRow["tag"] {
  if (mode === "leave") return null;
  if (!isMine) return isFull ? "Waitlist" : null;
  if (mode === "going") return "You're going";
  return isTicked ? "Going" : "Taking off";
}

export function dayRows(meet: Meet, mode: PickMode, ticked: readonly string[]): DayRow[] {
  const mine = myNights(meet);
  return datesOffered(meet, mode).map(({ date, night }) => {
    const isMine = mine.includes(date);
    const isTicked = ticked.includes(date);
    const isFull = night?.isFull === true;
    const locked = mode === "going" && isMine;
    const words = night ? nightRowLabel(night) : { day: shortDay(date), detail: time12(meet.startTime) };
    return { date, ...words, isFull, locked, checked: isTicked || locked, tag: tagOf(mode, isMine, isTicked, isFull) };
  });
}

export function pickIntro(mode: PickMode, rowCount: number) {
  if (mode === "leave") return "Tick the days you can no longer make. You stay on the list for the rest.";
  if (mode === "change") return "Ticked = going. Tick a day to add it, untick one to take it off.";
  return rowCount > 1 ? "Pick one day or several." : "One day left to pick.";
}

/** The changes that confirming would make. `waitlist` is true when a day to add is full. */
export function plannedChange(meet: Meet, mode: PickMode, ticked: readonly string[]) {
  // A ticked day may have been taken off by an earlier request, whose response was lost.
  if (mode === "leave")
    return { add: [], remove: myNights(meet).filter((date) => ticked.includes(date)), waitlist: false };
  const { add, remove } = changeDiff(myNights(meet), ticked);
  const waitlist = dayRows(meet, mode, ticked).some(({ date, isFull }) => isFull && add.includes(date));
  return { add, remove: mode === "change" ? remove : [], waitlist };
}

const someDays = (dates: readonly string[]) => (dates.length === 1 ? shortDay(dates[0]) : `${dates.length} days`);

export function confirmLabel(meet: Meet, mode: PickMode, ticked: readonly string[]) {
  const { add, remove } = plannedChange(meet, mode, ticked);
  if (add.length + remove.length === 0) return mode === "change" ? "No changes" : "Pick a day";
  if (mode === "going") return `Going ${someDays(add)}`;
  if (mode === "change") return ticked.length === 0 ? "Not going to any" : "Save my days";
  return remove.length > 1 && remove.length === myNights(meet).length
    ? "Not going to any"
    : `Not going ${someDays(remove)}`;
}
