import { wallClockNow } from "@/ui/time/meetTime.rules";
import { idOf } from "../ids";
import { memberId } from "../people";
import { ORGANIZED_MEETS } from "./organized";
import { PLAIN_MEETS } from "./plain";
import { makeMeet, meetId } from "./plan";
import type { Meet, MeetRecords } from "./records";
import { RUNNING_MEET, VARIED_MEETS } from "./varied";

const HOUR = 3_600_000;
const ALREADY_THERE = 5;

/** Makes one meet of the demo begin about an hour ago, with its first guests checked in. */
export function startRunningMeet(meets: Meet[], now: number) {
  const meet = meets.find(({ id }) => id === meetId(RUNNING_MEET.title));
  if (!meet) return;
  const clock = (hours: number) => new Date(wallClockNow(meet.place.timezone, now) + hours * HOUR).toISOString();
  meet.date = clock(-1).slice(0, 10);
  meet.startTime = `${clock(-1).slice(11, 13)}:00`;
  meet.endTime = `${clock(7).slice(11, 13)}:00`;
  meet.going = meet.going.map((one, position) => ({
    ...one,
    hereSinceAt: undefined,
    checkIn: position < ALREADY_THERE ? { via: "presence", createdAt: now - HOUR / 4 } : undefined,
  }));
  meet.busyReports = ["andre", "kwame"].map((name) => ({
    memberId: memberId(name),
    date: meet.date,
    level: 4,
    createdAt: now - HOUR / 5,
  }));
}

export function meetsDemo(now: number): MeetRecords {
  const meets = [...PLAIN_MEETS, ...VARIED_MEETS, RUNNING_MEET, ...ORGANIZED_MEETS].map((planned, n) =>
    makeMeet(planned, n, now),
  );
  startRunningMeet(meets, now);
  const ban = {
    id: idOf("ban marit finn"),
    hostId: memberId("marit"),
    memberId: memberId("finn"),
    createdAt: now - 200 * HOUR,
  };
  return { meets, meetBans: [ban] };
}
