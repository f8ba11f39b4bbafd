import { countOf, numeric, record, text } from "@/lib/read";
import { dotted } from "@/lib/text";
import { meetInstant, meetZoneTag } from "@/ui/time/meetTime.rules";
import { fmt12, fmtMeetDate } from "@/ui/time/timeLabels.rules";
import { attendedMeetLine } from "../attended/attendedWords.rules";
import { fmtWeeklyDays, nextTimes, upcomingMeetDates } from "../dates/recurrence.rules";
import { isWeeklyMeet, type MeetFields } from "../meet.rules";
import { isLocationTBA, meetPlace, tbaAreaLabel } from "../place.rules";

/** Turns a type such as "car_show" into "Car show". */
export function meetCategory({ meetType }: MeetFields) {
  const words = text(meetType).trim().replaceAll("_", " ");
  return words.charAt(0).toUpperCase() + words.slice(1);
}

const HOUR = 3_600_000;

/** The time until the meet begins, such as "in 3d 4h". Null once it has begun. */
export function countdown(meet: MeetFields, now = Date.now()) {
  const { date, startTime } = nextTimes(meet);
  const start = date ? meetInstant(meet, date, startTime || "00:00") : null;
  if (start === null || start < now) return null;
  const hours = Math.floor((start - now) / HOUR);
  if (hours >= 24) return `in ${Math.floor(hours / 24)}d ${hours % 24}h`;
  return hours > 0 ? `in ${hours}h` : "starting soon";
}

export type MeetHost = { name: string; handle: string; avatar: string | null };

/** The meet's organizer page, else the member who hosts it, else its club. */
export function hostOf({ hostProfile, organizer, hostClubName }: MeetFields): MeetHost {
  const page = record(hostProfile);
  const member = record(organizer);
  const named = (name: string, { username, avatar }: typeof page) =>
    name || text(username)
      ? { name: name || `@${text(username)}`, handle: text(username), avatar: text(avatar) || null }
      : null;
  return (
    named(text(page.displayName), page) ??
    named(text(member.displayName) || text(member.name), member) ?? {
      name: text(hostClubName) || "Car meet",
      handle: "",
      avatar: null,
    }
  );
}

/** "Every Tue, Thu · 7:00 PM", "Sat, Jun 7 · 7:00 PM · +2 more dates". */
export function meetWhenLine(meet: MeetFields) {
  if (meet.attended === true) return attendedMeetLine(meet);
  if (isWeeklyMeet(meet)) {
    const start = text(meet.startTime);
    return `Every ${fmtWeeklyDays(meet.weeklyDays)}${start && ` · ${fmt12(start)}${meetZoneTag(meet)}`}`;
  }
  if (meet.recurrenceType !== "dates") return fmtMeetDate(meet);
  const line = fmtMeetDate({ ...meet, ...nextTimes(meet) });
  const more = upcomingMeetDates(meet).length - 1;
  return more > 0 ? `${line} · +${more}${more === 1 ? " more date" : " more dates"}` : line;
}

/** The place, as far as the viewer may see it, and the number of people going. */
export function meetPlaceLine(meet: MeetFields) {
  const { venue, line } = meetPlace(meet);
  const place = isLocationTBA(meet) ? [tbaAreaLabel(meet)] : [venue, line];
  return dotted(...place, `${countOf(numeric(meet.attendeeCount))} going`);
}

export function carCountText({ attendingVehicles }: MeetFields) {
  const count = Array.isArray(attendingVehicles) ? attendingVehicles.length : 0;
  return count > 0 ? `${count} ${count === 1 ? "car" : "cars"}` : "";
}
