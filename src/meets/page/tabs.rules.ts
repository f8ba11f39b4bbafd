import { list, record, texts, trimmed } from "@/lib/read";
import { isMultiDay } from "../dates/multiDay.rules";
import { isRecurringMeet, type MaybeMeet } from "../meet.rules";

const TABS = [
  { key: "schedule", label: "Schedule" },
  { key: "cars", label: "Cars" },
  { key: "about", label: "About" },
  { key: "rules", label: "Rules" },
  { key: "photos", label: "Photos" },
] as const;

export type MeetTab = (typeof TABS)[number];
export type AgendaItem = { time: string; activity: string };

export const hasMeetRules = (meet: MaybeMeet) =>
  [meet?.rules, meet?.requirements, meet?.prohibitedBehaviors].some((lines) => texts(lines).length > 0);

export const agendaOf = (meet: MaybeMeet) =>
  list<AgendaItem>(meet?.schedule, ({ time, activity }) =>
    trimmed(activity) ? { time: trimmed(time), activity: trimmed(activity) } : null,
  );

export const hasRichSchedule = (meet: MaybeMeet) =>
  isRecurringMeet(meet) || isMultiDay(meet) || agendaOf(meet).length > 0;

export const defaultMeetTab = (meet: MaybeMeet) => (hasRichSchedule(meet) ? "schedule" : "about");

export const meetTabsFor = (meet: MaybeMeet, { photoCount = 0 } = {}): MeetTab[] =>
  TABS.filter(({ key }) => (key !== "rules" || hasMeetRules(meet)) && (key !== "photos" || photoCount > 0));

/** The selected tab if the meet has it, else the meet's default tab. */
export function shownTab(current: string | null, tabs: readonly MeetTab[], meet: MaybeMeet) {
  const tabOf = (wanted: string | null) => tabs.find(({ key }) => key === wanted);
  return (tabOf(current) ?? tabOf(defaultMeetTab(meet)) ?? tabs[0])?.key;
}

/** Whether the meet belongs to an unclaimed organizer page, so that no host can check people in. */
export function hostUnclaimed(meet: MaybeMeet) {
  if (!meet) return true;
  return !!(meet.hostProfileId || meet.hostProfile) && record(meet.hostProfile).claimStatus !== "claimed";
}

export const checkinPassOn = (meet: MaybeMeet) => meet?.checkinEnabled === true && !hostUnclaimed(meet);
