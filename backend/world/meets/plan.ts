import { createHash } from "node:crypto";
import { addDays, WEEKDAYS, type Weekday, weekdayIndex } from "@/ui/time/days.rules";
import { wallClockNow } from "@/ui/time/meetTime.rules";
import { carId } from "../garage/garage";
import { clubId, idOf } from "../ids";
import { memberId } from "../people";
import { type PlaceName, places } from "../places";
import type { Attendance, Meet } from "../world";

const DAY = 24 * 3_600_000;

/** A meet as the demo's lists describe it. */
export type Planned = Pick<Meet, "title" | "summary" | "words" | "type" | "venue" | "address"> &
  Partial<Omit<Meet, "going" | "waitlist">> & {
    host: string;
    club?: string;
    at: PlaceName;
    /** The next such weekday at the meet's place, plus `weeks`, which can be negative. */
    day: Weekday;
    weeks?: number;
    weekly?: boolean;
    /** How many times a weekly meet has taken place. */
    pastWeeks?: number;
    time: string;
    picture?: string;
    /** The guests. "marit:vanilla" brings that car. */
    going: string;
    waiting?: string;
    /** Fields that depend on the first date. */
    from?: (date: string, now: number) => Partial<Meet>;
  };

export const meetId = (title: string) => idOf(`meet ${title}`);

/** The fields of a meet that has no guests yet. */
export const untouchedMeet = () => ({
  going: [],
  waitlist: [],
  remindedIds: [],
  invites: [],
  joinRequests: [],
  busyReports: [],
  viewCount: 0,
});

export const waiverHashOf = (text: string) => createHash("sha256").update(text).digest("hex").slice(0, 32);

/** The date of the next `day` at the meet's place. Today counts only while the meet hasn't begun. */
function dateOf(now: number, { day, at, weeks = 0, time }: Planned) {
  const clock = new Date(wallClockNow(places[at].timezone, now)).toISOString();
  const today = clock.slice(0, 10);
  const ahead =
    (WEEKDAYS.indexOf(day) - weekdayIndex(today) + 7) % 7 || (clock.slice(11, 16) < time.slice(0, 5) ? 0 : 7);
  return addDays(today, ahead + weeks * 7);
}

function attendanceOf(meet: Meet, entry: string, position: number): Attendance {
  const [name = "", car] = entry.split(":");
  const createdAt = meet.createdAt + position * 0.1 * DAY;
  const answers = meet.questions?.map(({ id, options }) => [
    id,
    options?.[position % options.length] ?? "Nothing, thanks",
  ]);
  // The second guest of each list accepted the waiver before the host changed it.
  const signed = position === 1 ? "An earlier wording" : meet.waiverText;
  return {
    memberId: memberId(name),
    carIds: car ? [carId(car)] : [],
    ...(meet.waiverText && signed && { waiver: { hash: waiverHashOf(signed), acceptedAt: createdAt } }),
    ...(answers && { answers: Object.fromEntries(answers) }),
    ...(meet.ticketing && memberId(name) !== meet.hostId && { ticketId: idOf(`ticket ${meet.title} ${name}`) }),
    createdAt,
  };
}

/** All guests come to the first night, and fewer to the later ones, so that their counts differ. */
function nightsOf(meet: Meet, people: Attendance[], pastWeeks: number): Attendance[] {
  const past = Array.from({ length: pastWeeks }, (_, week) => addDays(meet.date, -7 * (week + 1)));
  const nights = meet.weeklyDays ? [meet.date, ...past] : (meet.dates ?? meet.days)?.map(({ date }) => date);
  if (!nights) return people;
  const comes = (night: number, position: number) =>
    meet.ticketing || night === 0 || position < 2 || (position + night) % 3 !== 0;
  return nights.flatMap((night, n) =>
    people.filter((_, position) => comes(n, position)).map((one) => ({ ...one, night })),
  );
}

/** Most guests of past nights were checked in. */
function withCheckIn(meet: Meet, attendance: Attendance, position: number, now: number): Attendance {
  const createdAt = Date.parse(attendance.night ?? meet.date) + DAY;
  if (createdAt + DAY > now || position % 23 === 8) return attendance;
  return { ...attendance, checkIn: { via: position % 2 ? "presence" : "host", createdAt } };
}

export function makeMeet(planned: Planned, n: number, now: number): Meet {
  const {
    host,
    club,
    at,
    day,
    weeks = 0,
    weekly,
    pastWeeks = 0,
    time,
    picture,
    going,
    waiting,
    from,
    ...given
  } = planned;
  const [startTime = "", endTime] = time.split("-");
  const date = dateOf(now, planned);
  const town = places[at];
  const meet: Meet = {
    ...untouchedMeet(),
    tags: [],
    carTypes: [],
    amenities: [],
    pictures: picture ? [picture] : [],
    id: meetId(given.title),
    hostId: memberId(host),
    clubId: club && clubId(club),
    // Each meet gets its own street corner. They lie inland of the town's centre.
    place: { ...town, lat: town.lat + 0.004 * (1 + (n % 7)), lng: town.lng - 0.005 * (n % 5) },
    date,
    weeklyDays: weekly ? [day] : undefined,
    startTime,
    endTime,
    viewCount: 40 + ((n * 37) % 300),
    createdAt: now + Math.min(weeks, 0) * 7 * DAY - (1.5 + ((n * 5) % 13)) * DAY,
    ...given,
    ...from?.(date, now),
  };
  const people = (names: string) => names.split(" ").map((entry, position) => attendanceOf(meet, entry, position));
  meet.going = nightsOf(meet, people(going), pastWeeks).map((one, position) => withCheckIn(meet, one, position, now));
  meet.waitlist = waiting ? people(waiting) : [];
  return meet;
}
