import { countOf, list, record, trimmed } from "@/lib/read";
import { dotted } from "@/lib/text";
import { hasDateForm, shortDay, sortedDays, weekdayWord, ymd } from "@/ui/time/days.rules";
import { hhmm, time12 } from "@/ui/time/timeOfDay.rules";
import { isRecurringMeet, type MaybeMeet } from "../meet.rules";
import { multiDayDates } from "./recurrence.rules";

// A "night" is one date of a meet for which members choose the days that they attend.

export const YOURE_GOING_CHANGE = "You're going · tap to change";
export const PICK_GOING_TITLE = "Which day are you going?";
export const PICK_CHANGE_TITLE = "Your days";
export const PICK_LEAVE_TITLE = "Which day are you no longer going?";

export type MeetNight = {
  date: string;
  startTime: string;
  endTime: string;
  going: number;
  title?: string;
  spotsLeft?: number;
  isFull?: true;
};

/** The service's response to a request for certain nights. */
export type NightsResult = {
  /** Whether the member still attends at least one night. */
  isAttending: boolean;
  nights: string[];
  added: string[];
  full: string[];
  waitlisted: string[];
  removed: string[];
};

/**
 * The selection that the days screen passes to the meet page. `waitlist` is true when one of the added days is full.
 */
export type DayPick = { meetId: string; add: string[]; remove: string[]; waitlist: boolean };

export function hasDayChoice(meet: MaybeMeet) {
  if (typeof meet?.dayChoice === "boolean") return meet.dayChoice;
  return isRecurringMeet(meet) || multiDayDates(meet).length >= 2;
}

/** In the service's order. */
export const nightsOf = (meet: MaybeMeet) =>
  list<MeetNight>(meet?.nights, (night) => {
    const date = ymd(night.date);
    const title = trimmed(night.title);
    if (!date) return null;
    return {
      date,
      startTime: hhmm(night.startTime) ?? "",
      endTime: hhmm(night.endTime) ?? "",
      going: countOf(night.going),
      ...(title && { title }),
      ...(typeof night.spotsLeft === "number" && { spotsLeft: night.spotsLeft }),
      ...(night.isFull === true && { isFull: true }),
    };
  });

export function myNights(meet: MaybeMeet) {
  if (Array.isArray(meet?.userAttendanceDates)) return sortedDays(meet.userAttendanceDates);
  return meet?.isAttending === true ? sortedDays([meet.userAttendanceDate]) : [];
}

const going = (days: string[]) =>
  `You're going ${days.length > 2 ? `${days[0]} + ${days.length - 1} more` : days.join(" + ")}`.trim();

/** "You're going Sat Jun 7 + 2 more" */
export const goingLine = (dates: readonly unknown[]) => going(sortedDays(dates).map(shortDay));

/** "4 going Sat" */
export function nextNightGoingLine(meet: MaybeMeet) {
  const [next] = nightsOf(meet);
  return next ? `${next.going} going ${weekdayWord(next.date)}` : "";
}

export const nightRowLabel = ({ date, title, startTime, isFull, going }: MeetNight) => ({
  day: shortDay(date),
  detail: dotted(title, time12(startTime), isFull ? "Full" : `${going} going`),
});

export const nightsBody = (dates: readonly unknown[], isAttending: boolean) => ({
  isAttending,
  nights: sortedDays(dates),
});

const uniqueSorted = (dates: readonly string[]) => [...new Set(dates)].sort();

export function nightsResultOf(answer: unknown, isAttending: boolean): NightsResult {
  const body = record(answer);
  const dates = (value: unknown) => uniqueSorted(Array.isArray(value) ? value.filter(hasDateForm) : []);
  return {
    isAttending: typeof body.isAttending === "boolean" ? body.isAttending : isAttending,
    nights: dates(body.nights),
    added: dates(body.added),
    full: dates(body.full),
    waitlisted: dates(body.waitlisted),
    removed: dates(body.removed),
  };
}

export const changeDiff = (current: readonly string[], ticked: readonly string[]) => ({
  add: uniqueSorted(ticked.filter((date) => !current.includes(date))),
  remove: uniqueSorted(current.filter((date) => !ticked.includes(date))),
});

export const allNightsFull = (nights: readonly MeetNight[]) =>
  nights.length > 0 && nights.every(({ isFull }) => isFull === true);

export const NO_LONGER_GOING = "You're no longer going";

/** The toast after the attended nights have changed: "You're going Sat Jun 7 · Sun Jun 8 is full". */
export function nightsOutcome(result: NightsResult, dayWords: (date: string) => string = shortDay) {
  const { isAttending, added, waitlisted, full, removed } = result;
  const words = (dates: string[]) => dates.map((date) => dayWords(date));
  const joined = (dates: string[]) => words(dates).join(" + ");
  const parts = [
    added.length > 0 && going(words(added)),
    waitlisted.length > 0 && `On the waitlist for ${joined(waitlisted)}`,
    full.length > 0 && `${joined(full)}${full.length === 1 ? " is full" : " are full"}`,
    removed.length > 0 && added.length === 0 && (isAttending ? `Not going ${joined(removed)}` : NO_LONGER_GOING),
  ];
  return parts.filter(Boolean).join(" · ") || (isAttending ? "Saved" : NO_LONGER_GOING);
}
