import { isRecord, oneOf, text, trimmed } from "@/lib/read";
import { hasDateForm } from "@/ui/time/days.rules";
import { DEFAULT_MEET_TIMEZONE } from "@/ui/time/meetTime.rules";
import type { MaybeMeet } from "./meet.rules";
import { lowerFirst } from "./tickets/passes.rules";

// The service decides who can see a meet's address. These rules only describe its decision and convert the reveal time.

const REASONS = ["scheduled", "ticket", "rsvp"] as const;
const UNLOCKS = ["rsvp", "invite", "ticket"] as const;

export type LocationGate = {
  hidden: boolean;
  reason: (typeof REASONS)[number] | null;
  revealAt: string | null;
  revealAtLabel: string;
  unlockBy: (typeof UNLOCKS)[number][];
  /** What guests see instead of the address. */
  area: string;
  host: boolean;
};

export function locationGateOf(meet: MaybeMeet): LocationGate | null {
  const gate = meet?.locationGate;
  if (!isRecord(gate)) return null;
  return {
    hidden: gate.hidden === true,
    reason: oneOf(REASONS, gate.reason),
    revealAt: text(gate.revealAt) || null,
    revealAtLabel: text(gate.revealAtLabel),
    unlockBy: Array.isArray(gate.unlockBy) ? gate.unlockBy.flatMap((way) => oneOf(UNLOCKS, way) ?? []) : [],
    area: text(gate.area),
    host: gate.host === true,
  };
}

export const isLocationLocked = (meet: MaybeMeet) => locationGateOf(meet)?.hidden === true;

export function lockedHeadline({ reason, revealAtLabel }: LocationGate) {
  if (reason === "scheduled") return `Address unlocks ${revealAtLabel || "closer to the meet"}`;
  return reason === "ticket" ? "Address for ticket holders" : "Address for people going";
}

const isTicketOnly = ({ unlockBy }: LocationGate) => unlockBy.length === 1 && unlockBy[0] === "ticket";

function unlockLine(gate: LocationGate) {
  if (isTicketOnly(gate)) return "Get a ticket to see the exact spot.";
  if (!gate.unlockBy.includes("rsvp")) return "";
  return gate.unlockBy.includes("ticket")
    ? "RSVP, get a ticket, or be invited by the host to see the exact spot."
    : "RSVP or be invited by the host to see the exact spot.";
}

export function lockedDetail(gate: LocationGate) {
  const line = unlockLine(gate);
  if (gate.reason !== "scheduled") return line;
  if (!line) return "The host reveals it at that time.";
  return `The host reveals it at that time. Then: ${line.startsWith("RSVP") ? line : lowerFirst(line)}`;
}

function audienceOf(gate: LocationGate) {
  if (isTicketOnly(gate)) return "ticket holders";
  return gate.unlockBy.length ? "people going and invited" : "everyone";
}

export const hostNote = (gate: LocationGate) =>
  gate.reason === "scheduled"
    ? `Hidden from guests until ${gate.revealAtLabel || "the reveal time"} — then ${audienceOf(gate)} see it.`
    : `Only ${audienceOf(gate)} see this address. Everyone else sees ${gate.area || "the town"}.`;

/** A date and time in the meet's time zone. */
export type RevealAt = { date: string; time: string };

/** Checks only the formats. The service checks whether the time is allowed. */
export function revealAtPayload(date: unknown, time: unknown): RevealAt | null {
  const reveal = { date: trimmed(date), time: trimmed(time) };
  return hasDateForm(reveal.date) && /^\d{1,2}:\d{2}$/.test(reveal.time) ? reveal : null;
}

/** Both are empty when the time or the time zone is invalid. */
export function revealAtInputs(revealAt: unknown, timeZone?: string | null): RevealAt {
  try {
    const parts = new Intl.DateTimeFormat("en-CA", {
      timeZone: timeZone || DEFAULT_MEET_TIMEZONE,
      year: "numeric",
      month: "2-digit",
      day: "2-digit",
      hour: "2-digit",
      minute: "2-digit",
      // With `hour12: false`, midnight would be 24:00.
      hourCycle: "h23",
    }).formatToParts(new Date(text(revealAt)));
    const part = (name: string) => parts.find(({ type }) => type === name)?.value;
    return { date: `${part("year")}-${part("month")}-${part("day")}`, time: `${part("hour")}:${part("minute")}` };
  } catch {
    return { date: "", time: "" };
  }
}

export const revealPending = (meet: MaybeMeet, now = Date.now()) =>
  Date.parse(text(meet?.revealAt)) > now && !meet?.locationRevealedAt;

/** The message for a reveal without a day or a time. */
export const revealProblem = (date: string, time: string) =>
  (date || time) && !revealAtPayload(date, time)
    ? "Pick both a day and a time for the address reveal, or turn it off."
    : null;
