import type { ReportTarget } from "@/feed/feed.rules";
import { number, record, text, texts } from "@/lib/read";
import { cutText, dotted } from "@/lib/text";
import { dayRangeLine } from "@/ui/time/days.rules";
import { meetHasEnded, meetInstant, meetZoneTag } from "@/ui/time/meetTime.rules";
import { fmt12, fmtMeetDate } from "@/ui/time/timeLabels.rules";
import { busyOf, peopleRowTitle } from "../busy/busy.rules";
import { dateRangeLabel, daysOf, isMultiDay } from "../dates/multiDay.rules";
import { goingLine, hasDayChoice, myNights, nextNightGoingLine, nightsOf } from "../dates/nights.rules";
import { fmtWeeklyDays, nextTimes, specificDatesLine } from "../dates/recurrence.rules";
import { spotsLine, waitlistPlace } from "../going/capacity.rules";
import { type Meet, type MeetFields, organizerIdOf } from "../meet.rules";

// The texts of the page's information rows.

const MAX_SNIPPET = 500;

export const coverImagesOf = (meet: MeetFields) => texts(meet.images);

/** The time zone, such as " PDT", when it differs from the device's; else "". */
export const zoneTagOf = (meet: MeetFields) =>
  meetZoneTag(meet, meetInstant(meet, daysOf(meet)[0]?.date ?? meet.date, text(meet.startTime) || "12:00"));

const dateLine = (meet: MeetFields) => (isMultiDay(meet) ? dateRangeLabel(daysOf(meet)) : fmtMeetDate(meet));

const nextDateLine = (meet: MeetFields) => dateLine({ ...meet, ...nextTimes(meet) });

export const heroDateLabel = (meet: MeetFields) => (meet.recurrenceType === "weekly" ? "Weekly" : nextDateLine(meet));

export function whenLine(meet: MeetFields, mostDates: number) {
  if (meet.recurrenceType === "weekly") return `Every ${fmtWeeklyDays(meet.weeklyDays)}`;
  if (meet.recurrenceType === "dates") return specificDatesLine(meet, undefined, mostDates) || nextDateLine(meet);
  return dateLine(meet);
}

export function hoursLine(meet: MeetFields) {
  if (isMultiDay(meet)) return dayRangeLine(daysOf(meet).map(({ date }) => date));
  const { startTime, endTime } = nextTimes(meet);
  const start = fmt12(startTime);
  const end = fmt12(endTime);
  return start && `${start}${end && ` – ${end}`}${zoneTagOf(meet)}`;
}

export function recurrenceTitle(meet: MeetFields) {
  if (meet.recurrenceType === "weekly") return "Weekly recurring";
  if (meet.recurrenceType === "dates") return "Specific dates";
  return isMultiDay(meet) ? `${daysOf(meet).length}-day event` : "One-off event";
}

/** The date for which the remaining spots are shown. */
function spotsDate(meet: MeetFields) {
  if (meet.recurrenceType === "weekly") return text(meet.date);
  const first = nightsOf(meet)[0]?.date ?? Object.keys(record(meet.spotsLeftByDate)).sort()[0];
  return first ?? (meet.recurrenceType === "dates" ? text(meet.date) : null);
}

function ownPlaceLine(meet: MeetFields) {
  if (meet.isAttending) return hasDayChoice(meet) ? goingLine(myNights(meet)) : "You’re on the list";
  return meet.waitlist ? `You’re #${waitlistPlace(meet)} on the waitlist` : "";
}

export function peopleLines(meet: MeetFields, ended = meetHasEnded(meet)) {
  const hasMeter = busyOf(meet) !== null;
  const [night] = nightsOf(meet);
  const countsByNight = !ended && hasDayChoice(meet) && !!night && (night.going > 0 || number(meet.attendeeCount) > 0);
  const nextNight = countsByNight ? nextNightGoingLine(meet) : "";
  return {
    hasMeter,
    title: hasMeter ? "" : nextNight || peopleRowTitle(meet, ended),
    sub: ended ? "" : dotted(hasMeter && nextNight, spotsLine(meet, spotsDate(meet)), ownPlaceLine(meet)),
  };
}

export const meetReportTarget = (meet: Meet): ReportTarget => ({
  contentType: "meet",
  contentId: meet.id,
  contentOwnerId: organizerIdOf(meet) || null,
  contentOwnerName: text(record(meet.organizer).name) || null,
  snippet: cutText(texts([meet.title, meet.description]).join(" — "), MAX_SNIPPET),
  contextUrl: `/public-meets/${meet.id}`,
});
