import { numeric } from "@/lib/read";
import { datesPayload } from "@/meets/dates/recurrence.rules";
import { parseCapacityInput } from "@/meets/going/capacity.rules";
import { revealAtPayload } from "@/meets/locationGate.rules";
import { onBehalfOfFor } from "@/meets/organizers/organizers.rules";
import { meetPlacePayload } from "@/ui/places/meetPlaces.rules";
import { todayYmd, weekdayOf } from "@/ui/time/days.rules";
import { headlineOf, readCount, readPrice } from "../schedule/schedule.rules";
import { toSchedulePayload } from "../schedule/schedulePayload.rules";
import { doorOf, type HostMeetDraft, isTBA, optionsOf, pricingOf } from "./draft.rules";

type RecurrenceKeys = {
  recurrenceType: "single" | "weekly" | "dates";
  date?: string;
  startTime?: string;
  endTime?: string;
  weeklyDays?: string[];
  dates?: ReturnType<typeof datesPayload>;
};

function recurrenceKeys(draft: HostMeetDraft): RecurrenceKeys {
  const { howOften, day, startTime, endTime } = draft;
  if (draft.eventMode) return { recurrenceType: "single", ...headlineOf(draft.days) };
  if (howOften === "once") return { recurrenceType: "single", date: day?.iso, startTime };
  if (howOften === "weekly")
    return { recurrenceType: "weekly", weeklyDays: [weekdayOf(day?.iso ?? todayYmd())], startTime };
  const dates = datesPayload(draft.dates);
  return { recurrenceType: "dates", dates, date: dates[0]?.date, startTime, ...(endTime && { endTime }) };
}

/** Events have no place of their own, since it is part of the schedule. */
function placeKeys({ eventMode, place, venue, tba }: HostMeetDraft) {
  if (eventMode || !place) return null;
  return {
    venue: venue.trim(),
    address: tba ? "" : place.address.trim() || venue.trim(),
    ...meetPlacePayload(place, tba),
    ...(tba && { locationTBA: true }),
  };
}

function privacyKeys({ hideAddress, ticketOnly, entry, revealDate, revealTime }: HostMeetDraft) {
  const revealAt = revealAtPayload(revealDate, revealTime);
  return {
    ...(hideAddress && { hideAddress }),
    ...(ticketOnly && entry === "ticketed" && { hideLocationUntilPaid: true }),
    ...(revealAt && { revealAt }),
  };
}

function ticketKeys(draft: HostMeetDraft) {
  if (draft.eventMode) return toSchedulePayload(draft.days, draft.settings, pricingOf(draft));
  if (draft.entry !== "ticketed") return { isPaidEvent: false };
  return { isPaidEvent: true, ticketPrice: readPrice(draft.driverPrice), ticketCapacity: readCount(draft.driverSpots) };
}

function entryKeys(draft: HostMeetDraft) {
  const door = doorOf(draft);
  const capacity = parseCapacityInput(draft.capacity);
  const maxAttendees = draft.entry !== "ticketed" && "value" in capacity ? capacity.value : null;
  return { ...ticketKeys(draft), ...("price" in door && door), ...(maxAttendees && { maxAttendees }) };
}

const attendeeKeys = ({ waiverRequired, waiverText, questions, extras }: HostMeetDraft) => ({
  ...(waiverRequired && { waiverRequired, waiverText: waiverText.trim() }),
  ...(questions.length > 0 && {
    registrationQuestions: questions.map((question) => ({
      label: question.label.trim(),
      ...(question.choice ? { type: "choice", options: optionsOf(question) } : { type: "text" }),
      required: question.required,
    })),
  }),
  ...(extras.length > 0 && {
    eventAddOns: extras.map(({ name, price, capacity }) => ({
      name: name.trim(),
      price: readPrice(price),
      ...(capacity && { capacity: numeric(capacity) ?? 0 }),
    })),
  }),
});

/** The draft must be valid. `timezone` is the device's time zone. */
export function toCreateBody(draft: HostMeetDraft, timezone: string | null | undefined) {
  const { clubId, organizer, kinds, restriction, photos } = draft;
  return {
    ...(clubId && { hostClubId: clubId, ...(draft.membersOnly && { membersOnly: true }) }),
    visibility: clubId ? "public" : draft.visibility,
    ...(timezone && { location: { timezone } }),
    ...(restriction && { vehicleRestriction: restriction }),
    ...(organizer && { hostProfileId: organizer.id, onBehalfOf: onBehalfOfFor(organizer) }),
    title: draft.title.trim(),
    description: draft.houseRules.trim() || draft.title.trim(),
    meetType: kinds[0] ?? "social",
    ...(kinds.length > 1 && { meetTypes: kinds }),
    ...recurrenceKeys(draft),
    ...placeKeys(draft),
    ...(photos.urls.length > 0 && { images: photos.urls }),
    ...(!isTBA(draft) && privacyKeys(draft)),
    ...entryKeys(draft),
    ...attendeeKeys(draft),
  };
}

export type MeetCreateBody = ReturnType<typeof toCreateBody>;

/**
 * The change that adds this draft's address to the existing listing when the meet turns out to be a duplicate. Null
 * when the draft has no address.
 */
export function addressPatch(body: MeetCreateBody) {
  const { venue, address, city, state, country, coordinates, locationPrecision, date, startTime } = body;
  if (!coordinates || body.locationTBA) return null;
  return { venue, address, city, state, country, coordinates, locationPrecision, date, startTime, locationTBA: false };
}
