import { clubId, idOf } from "../ids";
import { memberId } from "../people";
import type { ClubEvent } from "./records";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

type Planned = Pick<ClubEvent, "title" | "venue" | "price" | "cancelled"> & {
  club: string;
  inDays: number;
  /** A star marks members whom a leader checked in, a plus those who posted recap photos. */
  going: string;
};

const EVENTS: Planned[] = [
  {
    club: "night-shift",
    inDays: 0,
    title: "Noodle Run",
    venue: "North end of the Cherry Street lot",
    going: "samira* andre* kwame bilal gideon+ omar priya rosa",
  },
  {
    club: "night-shift",
    inDays: 6,
    title: "Wash and Wax Night",
    venue: "Eastern Avenue coin wash",
    going: "samira mei dario",
  },
  {
    club: "night-shift",
    inDays: 12,
    title: "Karting After Dark",
    venue: "Downsview indoor track",
    price: 4500,
    going: "andre kwame bilal chidi",
  },
  {
    club: "night-shift",
    inDays: -3,
    title: "Food Drive Drop-off",
    venue: "Parkdale food bank",
    going: "samira* marit* gideon+ isaac* raj",
  },
  {
    club: "night-shift",
    inDays: -24,
    title: "Headlight Polishing Clinic",
    venue: "Kwame's driveway",
    going: "kwame* marit+ omar* marcus",
  },
  {
    club: "old-iron",
    inDays: 4,
    title: "Carburettor Morning",
    venue: "Viktor's machine shop",
    going: "viktor rosa isaac",
  },
  {
    club: "old-iron",
    inDays: 17,
    title: "Tulip Rally",
    venue: "Dundas Valley",
    price: 2000,
    cancelled: true,
    going: "",
  },
  {
    club: "flat-four-society",
    inDays: 9,
    title: "Gravel Day",
    venue: "Ganaraska Forest, east gate",
    going: "priya raj",
  },
];

export const clubEvents = (now: number): ClubEvent[] =>
  EVENTS.map(({ club, inDays, going, ...event }) => {
    // Today's event has just begun, so that its check-in is open whenever the demo starts.
    const startsAt = inDays === 0 ? now - (now % HOUR) : now - (now % DAY) + inDays * DAY + 23 * HOUR;
    const guests = (going.match(/\S+/g) ?? []).map((name) => ({ id: memberId(name.replace(/[*+]$/, "")), name }));
    const goingIds = guests.map(({ id }) => id);
    return {
      ...event,
      id: idOf(`club event ${event.title}`),
      clubId: clubId(club),
      timezone: "America/Toronto",
      startsAt,
      endsAt: startsAt + 3 * HOUR,
      goingIds,
      ticketHolderIds: event.price ? [...goingIds] : [],
      checkIns: guests
        .filter(({ name }) => /[*+]$/.test(name))
        .map(({ id, name }) => ({ memberId: id, via: name.endsWith("+") ? "photo" : "host", createdAt: startsAt })),
    };
  });
