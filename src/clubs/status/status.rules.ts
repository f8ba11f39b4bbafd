// The data of a member's status screen in a club.

import { memberRouteParam } from "@/identity/standing.rules";
import { number, type Raw, record, records, text } from "@/lib/read";
import { capitalized, counted, dotted } from "@/lib/text";
import { toDate } from "@/ui/time/calendar.rules";
import { parseClubCarStatus, readStatusCar } from "../clubCar/clubCar.rules";
import { localEventDay } from "../events/eventDate.rules";
import { attendedSummary, joinedViaLabel } from "../review/review.rules";

export type ClubMemberStatus = ReturnType<typeof readMemberStatus>;
export type StatusEvent = ReturnType<typeof readEvent>;
export type StatusCar = ClubMemberStatus["cars"][number];

function readEvent({ eventId, title, date, type, verified, meetId }: Raw) {
  return {
    id: String(eventId),
    title: text(title),
    line: dotted(localEventDay(date) ?? "Date to be announced", text(type)),
    verified: verified === true,
    meetId: meetId ? String(meetId) : null,
  };
}

function rsvpLine({ rsvpdCount, capped }: Raw) {
  return `${counted(number(rsvpdCount), "event")}${capped ? " (the club’s latest events)" : ""}`;
}

export function readMemberStatus(raw: Raw) {
  const member = record(raw.member);
  const events = record(raw.events);
  const { id: applicationId } = record(raw.application);
  const userId = text(member.userId);
  const username = text(member.username);
  const handle = username ? `@${username}` : null;
  return {
    userId,
    name: text(member.displayName) || handle || "Member",
    handle,
    avatar: text(member.avatar),
    profile: memberRouteParam({ username, accountGone: member.accountGone }, userId),
    facts: [
      { label: "Joined", value: toDate(member.joinedAt)?.toLocaleDateString() ?? "—" },
      { label: "How", value: joinedViaLabel(member.joinedVia) },
      { label: "Role", value: capitalized(text(member.role) || "member") },
      { label: "Status", value: capitalized(text(member.status).replace("_", " ")) || "—" },
    ],
    cars: records(raw.cars).map((car) => ({ ...readStatusCar(car), as: text(car.as) })),
    clubCar: parseClubCarStatus(raw.clubCar),
    applicationId: applicationId ? String(applicationId) : null,
    attendedLine: attendedSummary(events),
    /** Null while the service returns no attendance. */
    attended: Array.isArray(events.attended) ? records(events.attended).map(readEvent) : null,
    rsvpLine: rsvpLine(events),
    rsvpd: records(events.rsvpd).map(readEvent),
  };
}
