import { clubId, idOf } from "../ids";
import { memberId } from "../people";
import { type PlaceName, places } from "../places";
import type { Club, ClubMember, ClubPost, ClubRole } from "../world";

type Founded = Pick<Club, "name" | "words" | "cover" | "established" | "features"> &
  Partial<Omit<Club, "followers">> & {
    /** The first one is the owner. A star marks admins, a plus moderators, and "!" members whose dues are late. */
    people: string;
    fans?: string;
    rules: string[];
    at: PlaceName;
    months: number;
    posts: [daysAgo: number, author: string, words: string, picture?: string][];
  };

const CLUBS: Founded[] = [
  {
    name: "Night Shift",
    words:
      "We started as four people who finished work at eleven. Now it's a few hundred who meet late, park neatly and leave the lot cleaner than we found it. Every make, every budget, no revving after midnight.",
    cover: "meet-station.jpg",
    at: "toronto",
    established: 2021,
    months: 27,
    radiusKm: 80,
    features: ["Weekly meets", "Food drives", "New drivers welcome"],
    rules: ["No burnouts, no two-steps", "Take your litter home", "If security asks, we go, and we say thank you"],
    categories: ["Any car"],
    marketTabs: { parts: true, cars: true },
    fans: "rafael hana walter ellie tyrell amara yuki",
    people: "samira marit* andre* kwame+ bilal gideon omar priya isaac marcus raj dario mei harpreet chidi imani rosa",
    posts: [
      [
        0.2,
        "samira",
        "Friday's lot is confirmed until one. Noodles at the north end, photographers by the wall, loud cars next to me so I can give you the look.",
        "meet-harbour.jpg",
      ],
      [2.4, "gideon", "Lost: one left glove, brown. Found: one left glove, brown, in my own hood. Thank you all."],
      [6.6, "marit", "Food drive total: 412 kilos. The pickup did two runs and complained on both."],
      [
        15,
        "andre",
        "Rooftop was a good call. Rooftop in a crosswind with a loose garage flag, less so.",
        "meet-rooftop.jpg",
      ],
    ],
  },
  {
    name: "Salt Road",
    words:
      "If you've ever lost a jacking point to the sea, you're already a member. Welding nights, coastal drives, shared rust converter.",
    cover: "spot-seafront.jpg",
    at: "halifax",
    established: 2019,
    months: 24,
    radiusKm: 250,
    features: ["Welding nights", "Coastal drives"],
    rules: ["Helmet down before you look", "Whoever brings the worst sill gets the first tea"],
    fans: "finn oskar",
    people: "callum freya* maeve imani luc alex",
    posts: [
      [
        1.3,
        "callum",
        "Welding night moved to Wednesday because of the wind. Bring a blanket to hang, and whatever is left of your floor.",
      ],
      [9, "freya", "If anyone is missing a 10 mm spanner: so am I. So are we all."],
      [30, "maeve", "Drove over on the ferry for the coast run. Worth every wave.", "meet-coast.jpg"],
    ],
  },
  {
    name: "Switchback",
    words:
      "Up before the campers, down before the traffic. We drive in small groups, we don't race, and the slowest car chooses where we have breakfast.",
    cover: "spot-pass.jpg",
    at: "calgary",
    established: 2022,
    months: 20,
    radiusKm: 200,
    joinMode: "approval",
    features: ["Sunrise drives", "Recovery gear list"],
    rules: ["No overtaking in the group", "Wave back"],
    people: "jonas noor* lucia tane zainab marit sofia mateo theo",
    posts: [
      [
        0.8,
        "jonas",
        "Pass is open, patchy ice above the second tunnel. Leave at six, pancakes at nine, @noor leads because Noor has stopped stalling.",
      ],
      [
        11,
        "lucia",
        "That grey layer on the left after the lookout is 340 million years old. You all overtook it without looking.",
      ],
    ],
  },
  {
    name: "Old Iron",
    words:
      "Cars from before the warning light. Valve adjustments over coffee, parts swap every month, and somebody always has a spare condenser.",
    cover: "shop-garage.jpg",
    at: "hamilton",
    established: 2016,
    months: 26,
    radiusKm: 120,
    features: ["Parts swap", "Workshop mornings"],
    rules: ["Ask before you touch", "Drip tray under everything Italian"],
    monthlyFee: 800,
    joinMode: "approval",
    categories: ["Classics"],
    marketTabs: { parts: true, cars: false },
    people: "viktor rafael* rosa marit isaac walter! hana ana teresa ellie nadia kwame",
    posts: [
      [0.5, "viktor", "Skimmed three cylinder heads this week. They came in with hope and left with flatness."],
      [3.9, "rosa", "Coffee fund is at minus eleven dollars. I know who you are, all of you."],
      [19, "ellie", "Thank you for Sunday. Three people cried at Dad's receipts and one of them was Viktor."],
    ],
  },
  {
    name: "Cold Start",
    words:
      "Block heaters, boosters, studs or no studs. We help each other start at minus thirty and laugh about it at minus twenty.",
    cover: "meet-snow.jpg",
    at: "winnipeg",
    established: 2020,
    months: 16,
    radiusKm: 400,
    features: ["Boost line", "Skid pad days"],
    rules: ["Nobody gets left in a cold car", "Scrape the whole window"],
    people: "tomasz molly* pete ingrid zainab delphine finn tane alex",
    posts: [
      [
        0.9,
        "tomasz",
        "Boost line is open: put your street and a landmark in the chat. “The white house” is not a landmark in January.",
      ],
      [12, "molly", "Eight boosts, one tow, two marriages saved. Good Saturday.", "meet-snow.jpg"],
    ],
  },
  {
    name: "Sunday Tops",
    words: "Roadsters and convertibles of the Okanagan. We go slowly, we stop for fruit.",
    cover: "meet-coast.jpg",
    at: "kelowna",
    established: 2023,
    months: 9,
    radiusKm: 100,
    features: ["Orchard runs"],
    rules: ["Hats are your own responsibility"],
    people: "sofia sunniva* teresa marit priya hana",
    posts: [
      [1.8, "sofia", "Route for Sunday: lake, hill, bakery, other lake. It's four degrees. Blankets are not cheating."],
    ],
  },
  {
    name: "High Boost",
    words: "Logs, maps, intercoolers and the occasional dyno evening. Beginners ask first, experts answer second.",
    cover: "part-turbo.jpg",
    at: "mississauga",
    established: 2021,
    months: 18,
    radiusKm: 90,
    features: ["Dyno evenings", "Log reading"],
    rules: ["Post the log, not just the number"],
    people: "bilal chidi* omar mateo tyrell marit luc gus dale",
    posts: [
      [2.1, "bilal", "Six slots left for the dyno evening. Please bring a full tank and realistic expectations."],
      [17, "tyrell", "Came for 500, got 431, learned what a boost leak sounds like. It sounds like 69 horsepower."],
    ],
  },
  {
    name: "Five Spoke",
    words: "Offset, width, weight, colour. Mostly colour.",
    cover: "part-wheels.jpg",
    at: "toronto",
    established: 2022,
    months: 15,
    reach: "global",
    features: ["Wheel swap"],
    rules: ["No “nice, but”. Just “nice”."],
    fans: "bilal omar jade",
    people: "andre kenji* samira kwame desmond lin yuki grace",
    posts: [
      [
        0.65,
        "andre",
        "Swap table opens at two. I'm bringing three sets and leaving with three other sets. My wife thinks I'm bringing three sets.",
      ],
      [
        8.5,
        "kenji",
        "Found 15 by 8, minus 5, original caps. Shipping costs more than my first car, so naturally I have bought them.",
      ],
    ],
  },
  {
    name: "Low Beam",
    words: "We roll at one, windows open, music closed. Tunnel etiquette applies.",
    cover: "spot-tunnel.jpg",
    at: "montreal",
    established: 2020,
    months: 22,
    radiusKm: 60,
    joinMode: "approval",
    features: ["Night drives"],
    rules: ["Speed limit in the tunnel. The sound is free."],
    people: "chidi amara* luc nadia alex delphine grace",
    posts: [
      [
        0.35,
        "amara",
        "Found our next backdrop: neon, fresh rain and not a soul after two. Bring a clean car, I'll bring the tripod.",
        "spot-neon.jpg",
      ],
      [13, "chidi", "Route 3 is closed for resurfacing until spring. We'll mourn it from the café."],
    ],
  },
  {
    name: "Long Roof",
    words: "For people who think the back half is the best half. World-wide, because nobody's town has enough of us.",
    cover: "spot-forest.jpg",
    at: "gothenburg",
    established: 2018,
    months: 21,
    reach: "global",
    features: ["Camping weekends", "Load-height records"],
    rules: ["Sleeping in it counts", "Hatchbacks may apply in writing"],
    people: "oskar imani* marit luc maeve ingrid freya finn hugo",
    posts: [
      [1.6, "oskar", "New record: one upright piano, tailgate closed. Photo when my back allows it."],
      [7.7, "imani", "Hatchback application received, in writing, with a drawing. Approved."],
    ],
  },
  {
    name: "Tiny Giants",
    words: "Kei cars and trucks on the west coast. Import help, parts runs, and a parade that fits in a bus lane.",
    cover: "spot-neon.jpg",
    at: "vancouver",
    established: 2022,
    months: 17,
    radiusKm: 150,
    features: ["Import help", "Group parts orders"],
    rules: ["If it fits in the lift, it's welcome in the lift"],
    people: "yuki arjun* lin kenji marit hugo teresa",
    posts: [
      [
        1.15,
        "yuki",
        "Group order closes tonight. So far: eleven fan belts, four hubcaps, one horn that sounds like a duck.",
      ],
      [21, "lin", "Nine cars, five parking spaces. The attendant took a photo for his supervisor."],
    ],
  },
  {
    name: "Dust Parade",
    words: "Trail days, trailer help and honest loads. Washed trucks pay a dollar.",
    cover: "spot-desert.jpg",
    at: "brampton",
    established: 2021,
    months: 19,
    radiusKm: 180,
    features: ["Trail days", "Trailer help"],
    rules: ["Air down, slow down", "Dogs ride inside"],
    people: "harpreet lucia* molly pete finn noor jonas jade marit theo",
    posts: [
      [
        0.75,
        "harpreet",
        "Trail map is uploaded. The red line is easy, the blue line is fun, the dotted line is where we lost @finn.",
      ],
      [10, "finn", "@harpreet You didn't lose me. I was exploring. In a ditch."],
    ],
  },
  {
    name: "Flat Four Society",
    words: "Boxer engines around the Golden Horseshoe. Gravel days, head gasket support group, and we always wave.",
    emblem: undefined,
    cover: "meet-dusk.jpg",
    at: "mississauga",
    established: 2023,
    months: 12,
    radiusKm: 150,
    joinMode: "approval",
    restriction: { rules: [{ make: "Subaru" }, { make: "Porsche" }] },
    categories: ["JDM", "Euro"],
    features: ["Gravel days", "Tool library"],
    rules: ["Check your oil before you ask what the noise is"],
    fans: "gus theo",
    people: "priya mei* marcus+ raj dario",
    posts: [
      [5.2, "priya", "The tool library has a second engine stand. The first is still at Raj's, with an engine on it."],
    ],
  },
  {
    name: "Zentrova Drivers",
    words: "The club that everyone can join: news from the team, community drives and the yearly photo contest.",
    cover: "meet-above.jpg",
    at: "toronto",
    established: 2024,
    months: 8,
    emblem: undefined,
    official: true,
    reach: "global",
    categories: ["Any car"],
    features: ["Community drives", "Photo contest"],
    rules: ["Be kind to beginners", "Public roads, public manners"],
    fans: "pete lin",
    people: "imani grace* jade+ tane hugo beatriz desmond",
    posts: [[14, "imani", "Entries for the photo contest are open. One photo each, and the car has to be in it."]],
  },
];

const DAY = 24 * 3_600_000;

const slugOf = (name: string) => name.toLowerCase().replace(/ /g, "-");

const ROLE_MARKS: Record<string, ClubRole> = { "*": "admin", "+": "moderator" };

export const clubs = (now: number): Club[] =>
  CLUBS.map(({ people, fans, rules, at, months, posts, ...club }) => {
    const slug = slugOf(club.name);
    const createdAt = now - months * 30.4 * DAY;
    const { timezone, ...place } = places[at];
    const joinedVia = club.joinMode === "approval" ? "applied" : "open";
    const members = people.split(" ").map((name, n): ClubMember => {
      const pastDue = name.endsWith("!");
      return {
        memberId: memberId(name.replace(/[*+!]$/, "")),
        role: n === 0 ? "owner" : (ROLE_MARKS[name.slice(-1)] ?? "member"),
        joinedVia: n === 0 ? "founded" : joinedVia,
        ...(club.monthlyFee && n > 0 && { pastDue, paidUntilAt: now + (pastDue ? -4 : 10 + n) * DAY }),
        createdAt: createdAt + n * 9 * DAY,
      };
    });
    return {
      emblem: `club-${slug}.png`,
      reach: "local",
      joinMode: "open",
      categories: [],
      followersEnabled: fans !== undefined,
      marketTabs: { parts: false, cars: false },
      customRoles: [],
      partners: [],
      ...structuredClone(club),
      id: clubId(slug),
      slug,
      place,
      requirements: [...rules],
      members,
      awaitingDues: [],
      removed: [],
      followers: fans?.split(" ").map((name) => memberId(name)) ?? [],
      createdAt,
    };
  });

export const clubPosts = (now: number): ClubPost[] =>
  CLUBS.flatMap(({ name, posts }) =>
    posts.map(([ago, author, words, picture], n) => ({
      id: idOf(`club post ${name} ${posts.length - n}`),
      clubId: clubId(slugOf(name)),
      authorId: memberId(author),
      words,
      pictures: picture ? [picture] : [],
      createdAt: now - ago * DAY,
    })),
  );
