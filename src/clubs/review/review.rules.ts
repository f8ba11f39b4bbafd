// Who may review a club's requests, and short texts for the leaders' screens.

import { asText, numeric, type Raw, record, text } from "@/lib/read";
import { counted, dotted } from "@/lib/text";
import { adminIdsOf, type MaybeClub, type MaybeMembership } from "../clubs.rules";
import { isActiveLeader } from "../ranks.rules";

const RECENT_MS = 14 * 24 * 3_600_000;

/** A join request as the service sends it. */
export type ClubApplication = Raw & { id: string };

export const PARTICIPATION_LABELS = new Map<unknown, string>([
  ["cruises-meets", "Cruises & meets"],
  ["meets-only", "Meets only"],
  ["cruises-only", "Cruises only"],
]);

const JOINED_VIA_LABELS = new Map<unknown, string>([
  ["founded", "Founded the club"],
  ["invited", "Invited"],
  ["open", "Joined (open club)"],
  ["vendor", "Joined as a shop"],
  ["applied", "Applied and was approved"],
]);

type Id = string | null | undefined;

export function canReviewClubRequests(club: MaybeClub, userId: Id, isStaff = false, membership?: MaybeMembership) {
  if (!club || !userId) return false;
  const creator = text(club.createdBy, text(club.ownerId));
  return isStaff || adminIdsOf(club).includes(userId) || creator === userId || isActiveLeader(membership);
}

/** @public */
export const canSeeMemberStatus = (
  club: MaybeClub,
  viewerId: Id,
  memberId: Id,
  isStaff = false,
  membership?: MaybeMembership,
) => !!viewerId && !!memberId && (viewerId === memberId || canReviewClubRequests(club, viewerId, isStaff, membership));

export function joinRequestsButtonLabel(count: unknown) {
  const waiting = numeric(count) ?? 0;
  return waiting > 0 ? `Join requests · ${Math.floor(waiting)}` : "Join requests";
}

export const isShopRequest = (request: Raw) => request.applicantType === "vendor";

export function applicationLine(request: Raw | null | undefined) {
  if (!request) return "";
  const { serviceTeamName, vehicleYear, vehicleMake, vehicleModel, participationType } = request;
  if (isShopRequest(request)) return text(serviceTeamName) ? `Shop: ${serviceTeamName}` : "Joining as a shop";
  const car = [vehicleYear, vehicleMake, vehicleModel].map(asText).filter((part) => part.trim());
  return dotted(car.join(" ") || "No car", PARTICIPATION_LABELS.get(participationType));
}

export function carLine(car: unknown) {
  const { year, make, model, trim } = record(car);
  return [year, make, model, trim].flatMap((part) => asText(part).trim() || []).join(" ");
}

export function eligibilityTone(eligibility: unknown) {
  const { ok } = record(eligibility);
  if (ok === null || ok === undefined) return "unknown";
  return ok ? "ok" : "bad";
}

export const joinedViaLabel = (via: unknown) => JOINED_VIA_LABELS.get(via) ?? "—";

export function attendedSummary(summary: unknown) {
  const { attendanceAvailable, attendedCount, verifiedCount } = record(summary);
  if (attendanceAvailable === false || attendedCount === null || attendedCount === undefined)
    return "Attendance couldn’t be loaded just now";
  const attended = numeric(attendedCount) ?? 0;
  const verified = numeric(verifiedCount) ?? 0;
  if (attended === 0) return "No club events attended yet";
  return `${counted(attended, "club event")} attended${verified > 0 ? ` · ${verified} verified` : ""}`;
}

export const checkinSummary = (rows?: readonly { checkedIn?: unknown }[] | null) =>
  `${rows?.filter(({ checkedIn }) => checkedIn).length ?? 0} of ${rows?.length ?? 0} checked in`;

const utcDay = (time: number | Date) => new Date(time).toISOString().slice(0, 10);
const dayOf = (event: unknown) => text(record(event).date).slice(0, 10);

/** Today in UTC. @public */
export const isClubEventToday = (event: unknown, now: number | Date = Date.now()) => dayOf(event) === utcDay(now);

/** Stays true after the event's day, since an event that runs past midnight still needs check-ins. */
export const hasClubEventDayCome = (event: unknown, now: number | Date = Date.now()) => {
  const day = dayOf(event);
  return !!day && day <= utcDay(now);
};

/** The events that can be chosen for check-in and recaps, latest first. */
export function recentClubEvents<T extends Raw>(events?: readonly T[] | null, now: number | Date = Date.now()) {
  const cutoff = utcDay(Number(now) - RECENT_MS);
  return (events ?? [])
    .filter((event) => dayOf(event) >= cutoff && event.status !== "cancelled")
    .sort((a, b) => Number(text(a.date) < text(b.date)) - Number(text(a.date) > text(b.date)));
}
