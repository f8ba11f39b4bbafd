import { dotted } from "@/lib/text";
import { meetClock, meetToday } from "@/ui/time/meetTime.rules";
import { type EventSession, fmtRange } from "../../dates/multiDay.rules";
import type { MeetFields } from "../../meet.rules";

/** The first day that isn't over in the meet's time zone, else the last day. */
export function defaultDayId(days: readonly { id: string; date: string }[], meet: MeetFields, now = Date.now()) {
  if (days.length === 0) return undefined;
  const today = meetToday(meet, now);
  return (days.find(({ date }) => date >= today) ?? days.at(-1))?.id;
}

/** Such as "7:00–9:00 PM PDT"; "" without a start time. */
export const timeRange = ({ startTime, endTime }: Pick<EventSession, "startTime" | "endTime">, zoneTag: string) =>
  startTime && fmtRange(startTime, endTime) + zoneTag;

type LobbyEntry = {
  id: string | null;
  opensAt: number | null;
  memberCount: number;
  routeName: string | null;
  joined: boolean;
  canJoin: boolean;
  reason: string | null;
};

export function lobbyLines(meet: MeetFields, lobby: LobbyEntry, now = Date.now()) {
  const { id, opensAt, memberCount, routeName, joined, canJoin, reason } = lobby;
  const waits = opensAt !== null && opensAt > now;
  const members = id ? `${memberCount} ${memberCount === 1 ? "member" : "members"}` : "Not open yet";
  return {
    line: dotted(waits ? `Opens ${meetClock(meet, opensAt)}` : members, routeName),
    refusal: joined || canJoin || waits ? null : reason,
  };
}
