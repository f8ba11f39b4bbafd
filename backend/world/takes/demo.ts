/*
 * Expands a compact table of opinions, grouped by car, into full take records. takesDemo flattens
 * the groups into one list, looks for each author's matching car in the world and derives
 * ownership, photos, age and helpful votes from that match and the take's index. The optional last
 * element of a row is spread over the result, so what is written in the table wins over what is
 * derived. Because the index runs across all groups, inserting a take changes the age and votes of
 * those after it.
 */
import { idOf } from "../ids";
import { memberId } from "../people";
import type { CoreWorld } from "../world";
import type { Take, TakeRecords } from "./records";

const DAY = 24 * 3_600_000;

/**
 * These are the fields a row may override. verified is left out, so a row can't claim it by hand;
 * it depends on the garage alone.
 */
type More = Partial<Pick<Take, "ownership" | "issue" | "named">>;
/**
 * Topics are one string separated by spaces, so a topic of several words needs hyphens: "the-drive
 * value" becomes two topics.
 */
type Written = [author: string, year: number, score: number, topics: string, text: string, more?: More];

/**
 * Marks an author as an owner even when the garage has no such car. The take then says "owner"
 * while verified stays false, unlike one backed by a car.
 */
const owned: More = { ownership: "owner" };
/**
 * Includes owned, since the fault is one the author had on their own car. The distance is in
 * kilometres; a row that reports miles writes its issue out with atMiles instead.
 */
const rust = (atKm: number): More => ({ ...owned, issue: { summary: "Rust in the rear sills", atKm } });
const pump = (atKm: number): More => ({ ...owned, issue: { summary: "Water pump leaks", atKm } });

/** By make and model. Authors who have the car in their garage count as verified owners. */
const TAKES: Record<string, Written[]> = {
  "Mazda|MX-5": [
    [
      "priya",
      1990,
      9,
      "the-drive value",
      "Slow enough to use all of it on the way to work. Check the sills before you check anything else.",
      rust(212_000),
    ],
    [
      "sofia",
      1996,
      10,
      "the-drive parts-and-support",
      "Six summers, one alternator. Every part is a day away and costs less than lunch.",
    ],
    [
      "gideon",
      1996,
      9,
      "the-drive",
      "I have parked a few hundred cars that cost ten times as much. This is the one I took the long way round the lot.",
    ],
    [
      "walter",
      1993,
      8,
      "reliability",
      "Had one for nine years. Mechanically unkillable, bodily less so.",
      rust(260_000),
    ],
    [
      "finn",
      2006,
      6,
      "looks interior",
      "A good car that put on weight and smiles too much. Cheap for that reason, though.",
      { named: false },
    ],
    [
      "omar",
      2006,
      5,
      "reliability",
      "Mine drank a litre between changes and the dipstick is unreadable.",
      { ...owned, issue: { summary: "Burns oil between changes", atMiles: 88_000 } },
    ],
    [
      "hana",
      2016,
      9,
      "the-drive running-costs",
      "Borrowed one for a week and gave it back a day late. Six litres per hundred, driven badly.",
    ],
  ],
  "Volkswagen|Golf": [
    [
      "bilal",
      2017,
      8,
      "practicality the-drive",
      "Does the school run and a track day on the same tank. Budget for a water pump and it is the only car you need.",
      pump(74_000),
    ],
    [
      "grace",
      2016,
      8,
      "interior reliability",
      "Quiet, solid, and the seats fit a human. One coolant puddle, under warranty.",
      pump(61_000),
    ],
    [
      "marit",
      2017,
      9,
      "value practicality",
      "The answer I give when friends ask what to buy and I want to stay friends.",
    ],
    [
      "tomasz",
      2004,
      5,
      "reliability running-costs",
      "I love it, and I know the code reader's menu by heart. Both things are true.",
      { issue: { summary: "Window regulators snap", atKm: 180_000 } },
    ],
    [
      "rosa",
      2004,
      4,
      "running-costs",
      "From the front desk of a garage: we see them often enough to know their names.",
      { named: false },
    ],
  ],
  "Honda|S2000": [
    ["marit", 2001, 9, "the-drive", "Nothing happens until six thousand, then everything does. Respect it in the wet."],
    ["kenji", 2004, 9, "the-drive looks", "The best gear change I have ever used, in a cabin the size of a shoe."],
  ],
  "Mazda|RX-7": [
    [
      "tane",
      1993,
      7,
      "looks running-costs",
      "Ten out of ten when it runs. I have averaged in the other days.",
      { issue: { summary: "Apex seals worn", atKm: 118_000 } },
    ],
  ],
  "Toyota|Supra": [
    [
      "chidi",
      1994,
      9,
      "reliability the-drive",
      "The engine will outlive me. The dashboard plastics will not outlive the week.",
    ],
  ],
  "Kia|Stinger": [
    [
      "samira",
      2018,
      8,
      "value practicality",
      "A hatch big enough for the club's folding tables and more pace than I can excuse.",
    ],
  ],
  "Volvo|240": [
    ["marit", 1991, 8, "reliability practicality", "Starts at minus thirty, carries a wardrobe, overtakes nothing."],
    [
      "oskar",
      1988,
      9,
      "parts-and-support",
      "Learned to drive in one, then learned to weld on it. Both with the same three spanners.",
      owned,
    ],
  ],
  "Subaru|BRZ": [
    ["raj", 2013, 7, "the-drive", "Wonderful steering. The torque dip sits exactly where you need to merge."],
  ],
  "Honda|Civic": [
    [
      "zainab",
      2003,
      7,
      "running-costs value",
      "Costs nothing to run and teaches you everything. Paint falls off in sheets.",
    ],
  ],
  "BMW|M2": [["kwame", 2020, 9, "the-drive running-costs", "Small, angry and honest. Rear tyres are a subscription."]],
  "Land Rover|Defender": [
    [
      "jonas",
      1994,
      6,
      "looks interior",
      "Rains inside, deafens you outside town, and I would not swap it for anything.",
    ],
  ],
  "Chrysler|PT Cruiser": [
    [
      "gideon",
      2005,
      3,
      "the-drive",
      "Turning circle of a ferry. I have made five-point turns in an empty lot.",
      { named: false },
    ],
  ],
};

export function takesDemo({ now, cars, members }: CoreWorld): TakeRecords {
  // Each take keeps its group's key beside it, because flattening would otherwise lose which car
  // it is about. Groups and takes stay in the order they are written.
  const written = Object.entries(TAKES).flatMap(([name, takes]) => takes.map((take) => ({ name, take })));
  const takes = written.map(({ name, take: [author, year, score, topics, text, more] }, index): Take => {
    // "Volkswagen|Golf" gives the make Volkswagen and the model Golf. The defaults keep both
    // values strings if a key lacks the bar.
    const [make = "", model = ""] = name.split("|");
    const authorId = memberId(author);
    // The year must match exactly: owning the same model from another year doesn't verify a take.
    const car = cars.find((one) => one.ownerId === authorId && one.model === model && one.year === year);
    // Takes are 1.7 days apart, starting 0.3 days back. The second is 2 days old and the last, at
    // index 23, is 39.4.
    const createdAt = now - (0.3 + index * 1.7) * DAY;
    // Spreads the votes unevenly but repeatably, from 0 to 12 voters starting at member 20. Index
    // 0 gives 7, index 1 gives 12, index 2 gives 17 % 13 = 4, and index 9 gives 52 % 13 = 0. A
    // shorter member list just yields fewer.
    const voters = members.slice(20, 20 + ((index * 5 + 7) % 13));
    // The id joins author, year and car, so an author can have one take per model year. Photos
    // come from the matched car, three at most and dated 40 days before the take; without a car
    // there are none. The author is removed from the voters after the slice, which can leave one
    // vote fewer than computed. The spread of more has to stay last, or named: false and the owner
    // marks would be overwritten by the defaults.
    return {
      id: idOf(`take ${author} ${year} ${name}`),
      authorId,
      make,
      model,
      year,
      score,
      ownership: car ? "owner" : "opinion",
      verified: !!car,
      text,
      topics: topics.split(" "),
      named: true,
      photos: (car?.pictures ?? []).slice(0, 3).map((picture) => ({ picture, capturedAt: createdAt - 40 * DAY })),
      helpfulTo: voters.map(({ id }) => id).filter((id) => id !== authorId),
      createdAt,
      ...more,
    };
  });
  return { takes };
}
