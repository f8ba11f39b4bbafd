import { idOf } from "../ids";
import { memberId } from "../people";
import { type PlaceName, places } from "../places";
import type { Route } from "./records";

const DAY = 86_400_000;
/** The spacing of the invented towns' streets, in degrees. */
const BLOCK = 1 / 400;

export const routeId = (name: string) => idOf(`route ${name}`);

/** The street corner this many blocks east and north of a town's centre. */
export const corner = (town: PlaceName, east = 0, north = 0, name?: string) => ({
  lat: Number(((Math.round(places[town].lat / BLOCK) + north) * BLOCK).toFixed(4)),
  lng: Number(((Math.round(places[town].lng / BLOCK) + east) * BLOCK).toFixed(4)),
  name,
});

const loop = (town: PlaceName, east: number, north: number) => [
  corner(town),
  corner(town, east, 0),
  corner(town, east, north),
  corner(town, 0, north),
  corner(town),
];

type Plan = Partial<Route> & Pick<Route, "name" | "description" | "stops" | "scenery"> & { by: string };

const PLANS: Plan[] = [
  {
    name: "Midnight Noodle Loop",
    by: "samira",
    description: "Four corners and a bowl of soup. Go after eleven, when the lights stay green. Mind the tram rails.",
    stops: loop("toronto", -7, 4),
    scenery: ["Urban", "Lakeside"],
    difficulty: "easy",
  },
  {
    name: "Coffee Run to Barton Street",
    by: "marit",
    description: "Out along the lake before the trucks are up. Rafael has the espresso machine on by eight.",
    stops: [corner("toronto"), corner("mississauga", 0, 0, "Fuel and regroup"), corner("hamilton", 3, 1)],
    scenery: ["Lakeside", "Farmland"],
  },
  {
    name: "Escarpment Steps",
    by: "rafael",
    description: "Up, along and down again. Second gear for most of it. The top corner holds water in spring.",
    stops: loop("hamilton", 7, -9),
    scenery: ["Mountain", "Forest", "Urban"],
    difficulty: "hard",
  },
  {
    name: "Around the Block",
    by: "marit",
    description: "My shakedown after every job: close enough to push the car home.",
    stops: [corner("toronto"), corner("toronto", 3, 0), corner("toronto", 3, 2)],
    scenery: ["Urban"],
    difficulty: "easy",
    privacy: "private",
  },
  {
    name: "North for Butter Tarts",
    by: "harpreet",
    description: "Dull for twenty minutes, lovely after that. Avoid Friday afternoons in summer.",
    stops: [corner("brampton"), corner("barrie", -4, 2, "The bakery"), corner("barrie", 6, 6)],
    scenery: ["Farmland", "Forest", "Lakeside"],
    bestSeason: ["Fall"],
  },
  {
    name: "Tunnel Echoes",
    by: "chidi",
    description: "Every underpass worth opening a window for, there and back.",
    stops: [corner("montreal"), corner("montreal", -9, 4, "Turn around"), corner("montreal")],
    scenery: ["Urban"],
  },
  {
    name: "Chemin du Roy, the Long Way",
    by: "delphine",
    description: "River on your right all day. Two fuel stops, one for the car.",
    stops: [corner("montreal", 4, 4), corner("quebec")],
    scenery: ["Coastal", "Farmland"],
    bestSeason: ["Summer", "Fall"],
  },
  {
    name: "Foothills Washboard",
    by: "jonas",
    description: "Half of it is gravel and the other half wishes it was. Bring a real spare.",
    stops: loop("calgary", -11, 10),
    scenery: ["Mountain", "Canyon"],
    surface: "mixed",
    difficulty: "hard",
  },
  {
    name: "Harbour Fog Lap",
    by: "callum",
    description: "Salt air, blind crests, chowder at the end. Wash the underside afterwards.",
    stops: loop("halifax", 6, -7),
    scenery: ["Coastal", "Urban"],
  },
  {
    name: "Kei Car Sunday",
    by: "yuki",
    description: "Nothing over fifty, and it still feels fast.",
    stops: [corner("vancouver"), corner("vancouver", -7, 3), corner("vancouver", -10, -6)],
    scenery: ["Coastal", "Forest", "Urban", "Mountain", "Lakeside"],
    difficulty: "easy",
  },
  {
    name: "Woodward and Back",
    by: "walter",
    description: "The way we drove it in 1971, with fewer tickets.",
    stops: [corner("detroit"), corner("detroit", -5, 11), corner("detroit")],
    scenery: ["Urban"],
    difficulty: "easy",
  },
  {
    name: "Brake Pad Bedding Route",
    by: "mei",
    description: "Long empty straights, then ten minutes without a light to let them cool.",
    stops: loop("markham", 10, 8),
    scenery: ["Farmland"],
  },
  {
    name: "The Quiet Way to the Cottage",
    by: "marit",
    description: "Please don't post this one.",
    stops: [corner("toronto"), corner("markham"), corner("barrie")],
    scenery: ["Forest", "Lakeside"],
    privacy: "unlisted",
  },
];

export const routes = (now: number): Route[] =>
  PLANS.map(({ by, ...plan }, n) => ({
    id: routeId(plan.name),
    ownerId: memberId(by),
    difficulty: "moderate",
    surface: "paved",
    bestSeason: ["Spring", "Summer"],
    privacy: "public",
    tested: n % 4 !== 3,
    views: 40 + ((n * 377) % 900),
    rating: { average: 3.9 + ((n * 7) % 11) / 10, count: 3 + n },
    createdAt: now - (2 + n * 9) * DAY,
    ...plan,
  }));
