import { countOf, isRecord, numeric, oneOf, type Raw, record, records, text, trimmed } from "@/lib/read";
import { counted, dotted } from "@/lib/text";
import { toDate } from "@/ui/time/calendar.rules";
import { type RegistrationQuestion, readQuestions } from "../meet.rules";

export const CANT_JOIN_TEXT = "You can't join this meet.";
export const REMOVE_REFUND_NOTE =
  "Removing someone does not refund them. If they paid for a ticket, refund it from the ticket list.";
export const PRESENCE_EXPLAINER =
  "With the app open at a meet you are going to, your phone can confirm you were there (30 minutes inside the meet area). Only the fact that you attended is saved, never your location.";

export type MeetCar = {
  id: string;
  year: number | null;
  make: string | null;
  model: string | null;
  trim: string | null;
  image: string | null;
  /** Whether the car is confirmed for this meet. */
  bringing: boolean;
};

export type Reputation = { attended: number; verified: number; noShows: number };
export type CheckIn = { via: "presence" | "report" | "photo" | "host"; at: string | null };

type RosterPerson = {
  userId: string;
  name: string;
  handle: string | null;
  avatar: string | null;
  /** The date that the member attends, when the meet has several. */
  attendanceDate: string | null;
  cars: MeetCar[];
  reputation: Reputation | null;
};

export type RosterWaitlistEntry = RosterPerson & { position: number };

export type RosterAttendee = RosterPerson & {
  checkedIn: CheckIn | null;
  attendingSince: string | null;
  /** The answers by question id. */
  answers: Record<string, string> | null;
  waiverAccepted: boolean;
  waiverAcceptedAt: string | null;
  /** Whether the current text of the waiver was accepted; null when the service doesn't say. */
  waiverCurrent: boolean | null;
};

export type Roster = {
  questions: RegistrationQuestion[];
  waiverRequired: boolean;
  recurrenceType: string;
  capacity: number | null;
  waitlist: RosterWaitlistEntry[];
  attendees: RosterAttendee[];
  counts: { total: number; waiverSigned: number; waiverStale: number; checkedIn: number; waiting: number };
};

export type MeetBan = {
  userId: string;
  name: string | null;
  handle: string | null;
  avatar: string | null;
  at: string | null;
};

const orNull = (value: unknown) => trimmed(value) || null;
const positive = (value: unknown) => ((numeric(value) ?? 0) > 0 ? numeric(value) : null);
const whole = (value: unknown) => countOf(numeric(value));

export const parseCars = (value: unknown): MeetCar[] =>
  records(value).map((car) => ({
    id: trimmed(car.id),
    year: positive(car.year),
    make: orNull(car.make),
    model: orNull(car.model),
    trim: orNull(car.trim),
    image: orNull(car.image),
    bringing: car.bringing === true,
  }));

export const parseReputation = (value: unknown): Reputation | null =>
  isRecord(value)
    ? { attended: whole(value.attended), verified: whole(value.verified), noShows: whole(value.noShows) }
    : null;

export const parseCheckedIn = (value: unknown): CheckIn | null =>
  isRecord(value)
    ? { via: oneOf(["presence", "report", "photo"] as const, value.via) ?? "host", at: orNull(value.at) }
    : null;

const readPerson = (entry: Raw, unnamed: string): RosterPerson => ({
  userId: text(entry.userId),
  name: text(entry.name) || unnamed,
  handle: orNull(entry.handle),
  avatar: orNull(entry.avatar),
  attendanceDate: orNull(entry.attendanceDate),
  cars: parseCars(entry.cars),
  reputation: parseReputation(entry.reputation),
});

const readAnswers = (answers: Raw) =>
  Object.fromEntries(
    Object.entries(answers).map(([id, answer]) => [id, typeof answer === "object" ? "" : String(answer)]),
  );

export function parseRoster(body: Raw): Roster {
  const counts = record(body.counts);
  return {
    questions: readQuestions(body.questions),
    waiverRequired: body.waiverRequired === true,
    recurrenceType: text(body.recurrenceType, "single"),
    capacity: positive(body.capacity),
    waitlist: records(body.waitlist).map((entry, index) => ({
      ...readPerson(entry, text(entry.handle) || "Member"),
      position: numeric(entry.position) || index + 1,
    })),
    attendees: records(body.attendees).map((entry) => ({
      ...readPerson(entry, "Attendee"),
      checkedIn: parseCheckedIn(entry.checkedIn),
      attendingSince: orNull(entry.attendingSince),
      answers: isRecord(entry.answers) ? readAnswers(entry.answers) : null,
      waiverAccepted: entry.waiverAccepted === true,
      waiverAcceptedAt: orNull(entry.waiverAcceptedAt),
      waiverCurrent: typeof entry.waiverCurrent === "boolean" ? entry.waiverCurrent : null,
    })),
    counts: {
      total: whole(counts.total),
      waiverSigned: whole(counts.waiverSigned),
      waiverStale: whole(counts.waiverStale),
      checkedIn: whole(counts.checkedIn),
      waiting: whole(counts.waiting),
    },
  };
}

export const parseBans = (value: unknown): MeetBan[] =>
  records(value)
    .map(({ userId, name, handle, avatar, at }) => ({
      userId: text(userId),
      name: orNull(name),
      handle: orNull(handle),
      avatar: orNull(avatar),
      at: orNull(at),
    }))
    .filter(({ userId }) => userId);

export const carName = ({ year, make, model, trim }: MeetCar) =>
  [year, make, model, trim].filter(Boolean).join(" ") || "Car";

/** "12 meets · 9 verified · 1 no-show" */
export function reputationLine(reputation: Reputation | null | undefined) {
  if (!reputation) return "Record unavailable";
  const { attended, verified, noShows } = reputation;
  if (attended === 0 && noShows === 0) return "New to meets";
  return dotted(counted(attended, "meet"), `${verified} verified`, noShows > 0 && counted(noShows, "no-show"));
}

const CHECKED_IN_WORDS = {
  presence: "Verified here",
  report: "Verified here",
  photo: "Verified by photos",
  host: "Checked in",
};

export const checkedInLabel = (checkIn: CheckIn | null | undefined) => (checkIn ? CHECKED_IN_WORDS[checkIn.via] : null);

const GATE_PASS = /^RSVP1\.[\w-]+\.[\w-]+\.(event|\d{4}-\d\d-\d\d)\.[\w-]+$/;

/** Whether a scanned code is an RSVP pass. Any other code may be a ticket. */
export const scanKind = (code: string) => (GATE_PASS.test(code.trim()) ? "rsvp" : "ticket");

// The host's list.

export const STATUS_COLORS = { red: "#ef4444", amber: "#f59e0b", green: "#34d399" };

export function waiverLine({ waiverAccepted, waiverCurrent, waiverAcceptedAt }: RosterAttendee) {
  if (!waiverAccepted) return { text: "Not signed", tone: "red" } as const;
  if (waiverCurrent === false) return { text: "Signed an older version of the waiver", tone: "amber" } as const;
  const day = toDate(waiverAcceptedAt)?.toLocaleDateString();
  return { text: day ? `Signed ${day}` : "Signed", tone: "green" } as const;
}

export function countTiles({ counts, capacity, waiverRequired }: Roster) {
  const tiles = [
    { label: "COMING", value: capacity ? `${counts.total}/${capacity}` : counts.total },
    { label: "CHECKED IN", value: counts.checkedIn },
    counts.waiting > 0 && { label: "WAITING", value: counts.waiting },
    waiverRequired && { label: "SIGNED", value: counts.waiverSigned },
    waiverRequired && counts.waiverStale > 0 && { label: "OLD TEXT", value: counts.waiverStale },
  ];
  return tiles.filter((tile) => tile !== false);
}

/** An answer to a question that was removed since is labelled with its id. */
export const answerRows = ({ answers }: RosterAttendee, questions: readonly RegistrationQuestion[]) =>
  Object.entries(answers ?? {}).map(([id, answer]) => ({
    id,
    label: questions.find((question) => question.id === id)?.label || id,
    answer,
  }));

/** A member who attends several dates is listed once for each. */
export const attendeeKey = ({ userId, name, attendanceDate, attendingSince }: RosterAttendee, index: number) =>
  `${userId || name}-${attendanceDate ?? attendingSince ?? index}`;
