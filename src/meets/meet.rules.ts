import { list, type Raw, record, text, texts, trimmed, withTexts } from "@/lib/read";

// A meet is kept as the service sent it. Any field can be missing or have another type, so each one is read where it is
// used: with the functions here, those of the other rule modules in this folder, or `lib/read`.

type Identity =
  | "title"
  | "description"
  | "detailedDescription"
  | "meetType"
  | "status"
  | "deleted"
  | "officialMeet"
  | "currentlyPaused"
  | "pausedReason"
  | "seasonalEnabled"
  | "seasonStartDate"
  | "seasonEndDate"
  | "isPast"
  | "visibility"
  | "viewCount"
  | "createdAt"
  | "images"
  | "image"
  | "imageUrl"
  | "coverImage"
  | "tags"
  | "carTypes"
  | "amenities";

type Schedule =
  | "recurrenceType"
  | "date"
  | "startTime"
  | "endTime"
  | "weeklyDays"
  | "dates"
  | "nextNight"
  | "nights"
  | "dayChoice"
  | "days"
  | "endDate"
  | "schedule"
  | "timezone";

/** These fields are either at the top level or under `location`. */
export type PlaceField = "venue" | "address" | "city" | "state" | "zipCode" | "country";

type Place =
  | PlaceField
  | "location"
  | "latitude"
  | "longitude"
  | "coordinates"
  | "locationPrecision"
  | "locationTBA"
  | "locationHidden"
  | "approxCoordinates"
  | "locationGate"
  | "hideAddress"
  | "hideLocationUntilPaid"
  | "revealAt"
  | "locationRevealedAt"
  | "distanceKm";

type Capacity = "capacity" | "maxAttendees" | "spotsLeft" | "spotsLeftByDate" | "isFull" | "attendeeCount";

type ViewerState =
  | "isAttending"
  | "userAttendanceDate"
  | "userAttendanceDates"
  | "waitlist"
  | "isSaved"
  | "isBookmarked"
  | "viewerBanned"
  | "viewerAccess"
  | "joinRequest";

type AttendedRow = "timesAttended" | "lastAttendedDate" | "attendedDates" | "attended" | "isPrivate";

type Host =
  | "organizerId"
  | "organizer"
  | "hostProfileId"
  | "hostProfile"
  | "hostClubId"
  | "hostClubName"
  | "hostClubOfficial"
  | "membersOnly"
  | "onBehalfOf"
  | "innerCircleEnabled"
  | "innerCircleMembers";

type Entry =
  | "isPaidEvent"
  | "ticketingEnabled"
  | "externalTicketUrl"
  | "doorPrice"
  | "price"
  | "pricingModel"
  | "audiences"
  | "vehicleAttach"
  | "prePurchaseMode"
  | "prePurchaseModeMessage"
  | "driverApplicationsEnabled"
  | "driverApplicationsFee"
  | "driverApplicationTiers"
  | "driverApplicationsRequireVehicle"
  | "vendorApplicationsEnabled"
  | "vendorApplicationsFee"
  | "vendorApplicationTiers"
  | "sponsorshipEnabled"
  | "sponsorshipPricing"
  | "sponsorSlots";

type Participation =
  | "waiverRequired"
  | "waiverText"
  | "waiverHash"
  | "registrationQuestions"
  | "rules"
  | "requirements"
  | "prohibitedBehaviors"
  | "vehicleRestriction"
  | "attendingVehicles"
  | "checkinEnabled";

type Live = "busy" | "classMix" | "busyReport";

type Field = Identity | Schedule | Place | Capacity | ViewerState | AttendedRow | Host | Entry | Participation | Live;

export type MeetFields = { [Name in Field]?: unknown };
export type Meet = MeetFields & { id: string };

/** What the rules accept: a meet, a summary of one, or nothing while it loads. */
export type MaybeMeet = MeetFields | null | undefined;

export const readMeet = (raw: Raw) => (text(raw.id) ? (withTexts(raw, "description") as Meet) : null);

export const MEET_TYPES = ["car_show", "cruise", "track_day", "social", "workshop", "other"] as const;
export type MeetType = (typeof MEET_TYPES)[number];

export const CANCELLED_BANNER = "Cancelled";
export const CANCELLED_DETAIL = "The host cancelled this meet. It stays here so you can see what happened.";

export const meetStatus = (meet: MaybeMeet) => trimmed(meet?.status).toLowerCase();

export const isCancelledMeet = (meet: MaybeMeet) => ["cancelled", "canceled"].includes(meetStatus(meet));

/** A weekly meet without weekdays is treated as one with a single date. */
export const isWeeklyMeet = (meet: MaybeMeet) => meet?.recurrenceType === "weekly" && texts(meet.weeklyDays).length > 0;

/** Whether the meet repeats, on weekdays or on listed dates. */
export const isRecurringMeet = (meet: MaybeMeet) =>
  meet?.recurrenceType === "weekly" || meet?.recurrenceType === "dates";

/** The id of the member who hosts the meet. */
export const organizerIdOf = (meet: MaybeMeet) => text(meet?.organizerId) || text(record(meet?.organizer).id);

/** The id that the meet's reviews belong to: its organizer page's, else the host's. */
export const reviewedHostIdOf = (meet: MaybeMeet) => text(meet?.hostProfileId) || organizerIdOf(meet);

export type RegistrationQuestion = {
  id: string;
  label: string;
  required: boolean;
  type: "choice" | "text";
  options: string[];
};

export const MAX_ANSWER_LENGTH = 500;

/** Reads `registrationQuestions` from a meet, a roster or a ticket offer. */
export const readQuestions = (value: unknown) =>
  list<RegistrationQuestion>(value, ({ id, label, required, type, options }) =>
    text(id)
      ? {
          id: text(id),
          label: text(label),
          required: required === true,
          type: type === "choice" ? "choice" : "text",
          options: texts(options),
        }
      : null,
  );
