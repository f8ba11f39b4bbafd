/*
 * Turns two hand-written tables into the demo's spots and spottings. spotsDemo is the way in: it
 * first writes spot ids onto the world's entries, then maps the rows through makeSpot and
 * makeSpotting. Ids are derived from names and pictures rather than stored, so a tag and its spot
 * agree only while both give idOf the same text. A row's index sets its age, and for spottings the
 * position too, so the order of rows is part of the data. Times count back from the world's now.
 */
import { idOf } from "../ids";
import { memberId } from "../people";
import { type PlaceName, places } from "../places";
import type { CoreWorld } from "../world";
import type { Spot, SpotRecords, Spotting } from "./records";

const HOUR = 3_600_000;

/** Fields that fit the scene of each picture. */
const SCENES = {
  harbour: { tags: ["industrial", "waterfront"], bestTime: ["blue-hour"], space: "large-group", access: "ask" },
  rooftop: {
    tags: ["rooftop", "skyline", "urban"],
    bestTime: ["blue-hour", "night"],
    space: "small-group",
    access: "paid",
  },
  neon: { tags: ["neon", "urban"], bestTime: ["night"], space: "solo", access: "public" },
  tunnel: { tags: ["tunnel", "urban"], bestTime: ["night"], space: "solo", access: "public" },
  seafront: {
    tags: ["waterfront", "lookout"],
    bestTime: ["sunrise", "golden-hour"],
    space: "large-group",
    access: "public",
  },
  station: { tags: ["neon"], bestTime: ["night"], space: "small-group", access: "permission" },
  forest: { tags: ["forest", "back-road"], bestTime: ["sunrise"], space: "small-group", access: "public" },
  pass: { tags: ["lookout", "back-road"], bestTime: ["golden-hour"], space: "small-group", access: "public" },
  snow: { tags: ["forest"], bestTime: ["blue-hour"], space: "solo", access: "public" },
  desert: { tags: ["lookout"], bestTime: ["golden-hour", "midday"], space: "large-group", access: "public" },
};

/** `offset` is in degrees north and east of the city's centre. */
type Row = [
  name: string,
  by: string,
  city: PlaceName,
  offset: [number, number],
  scene: keyof typeof SCENES,
  about: string,
  notes?: string,
];

// biome-ignore format: a table
const SPOTS: Row[] = [
  ["Container yard, Port Lands", "marit", "toronto", [-0.007, 0.036], "harbour", "Stacked boxes in every colour, and puddles that last for days.", "Trucks run until six. Wave to the gatehouse and keep off the rails."],
  ["Level 7, Market Street parkade", "samira", "toronto", [-0.002, 0.003], "rooftop", "The whole skyline over a low wall. Park nose-in along the west side.", "Flat rate after 6 pm. Security is fine with three or four cars; no revving."],
  ["Neon block on Spadina", "dario", "toronto", [0.001, -0.015], "neon", "Six signs, one wet street. Shoot from the far kerb at 50 mm.", "Loading zone: stay with the car."],
  ["Lower Simcoe underpass", "luc", "toronto", [-0.011, -0.001], "tunnel", "Sodium lamps that turn any paint to gold.", "Live road. Rolling shots only, with a passenger on the camera."],
  ["Polson Pier", "sofia", "toronto", [-0.012, 0.028], "seafront", "The sun goes down right behind the railing."],
  ["All-night pumps on Kingston Road", "rafael", "toronto", [0.03, 0.1], "station", "A red canopy and a clean forecourt.", "Ask the night clerk first, and buy something."],
  ["Rouge Valley pines", "jonas", "markham", [-0.04, 0.15], "forest", "Fog sits in the dip until about eight."],
  ["Lakefront Promenade lot", "harpreet", "mississauga", [-0.025, 0.085], "seafront", "Room for a whole club, with nothing but water behind it.", "The gate closes at eleven."],
  ["Forks of the Credit lay-by", "marit", "brampton", [0.07, -0.23], "pass", "The guardrail leads straight to the car. Best in October."],
  ["Pier 8 cranes", "oskar", "hamilton", [0.021, 0.012], "harbour", "Steel town at its best once the lamps come on."],
  ["Sydenham Road lookout", "beatriz", "hamilton", [0.019, -0.083], "pass", "The valley behind you, and a wide shoulder to park on."],
  ["Horseshoe Valley side road", "finn", "barrie", [0.15, 0.02], "snow", "Ploughed late, so the first tracks can be yours.", "Winter tyres, and tell someone where you went."],
  ["ByWard garage roof", "teresa", "ottawa", [0.007, 0.004], "rooftop", "Quiet on Sundays, with towers on three sides."],
  ["Tunnel Saint-Marc", "luc", "montreal", [-0.012, -0.012], "tunnel", "A long, even row of lamps."],
  ["Quartier chinois, after rain", "nadia", "montreal", [0.005, 0.007], "neon", "The reflections do all the work."],
  ["Point Pleasant seawall", "callum", "halifax", [-0.024, 0.012], "seafront", "First light over the harbour mouth."],
  ["Badlands flats", "pete", "calgary", [0.36, 1.2], "desert", "Nothing on the horizon to clone out.", "Stay off it after rain: the clay swallows wheels."],
  ["Highway 16 truck stop", "molly", "edmonton", [0.03, -0.2], "station", "An old canopy that still has all its tubes."],
  ["Cypress Bowl hairpin", "hana", "vancouver", [0.07, -0.06], "forest", "Tall trees, low cloud and a pull-out on the outside of the bend."],
  ["Knox Mountain switchback", "viktor", "kelowna", [0.02, 0.008], "pass", "Hills in layers at sunset."],
];

/** Cars of the demo's members, found by their picture. */
type Seen = { picture: string; by: string; caption: string; code: string; claimed?: true; ownerHandle?: string };

/**
 * A row appears in the demo only if its picture belongs to one of the world's cars. The picture
 * also goes into the spotting's id, so list a picture once. Inserting a row shifts the age and
 * position of the rows below it, so append new ones at the end.
 */
const SEEN: Seen[] = [
  {
    picture: "moss-front.jpg",
    by: "marit",
    caption: "Mud up to the mirrors and not one dent.",
    code: "mxq7kp2a",
    ownerHandle: "moss.and.mud",
  },
  {
    picture: "mint-front.jpg",
    by: "dario",
    caption: "Heard it two streets before I saw it.",
    code: "b4tn9wze",
    claimed: true,
  },
  { picture: "biscuit-side.jpg", by: "samira", caption: "Curtains and all. Whose is this?", code: "h6rcy3dv" },
  {
    picture: "midnight-rear.jpg",
    by: "marit",
    caption: "It set off two alarms just idling.",
    code: "s8fjg5um",
    claimed: true,
  },
  { picture: "slate-rear.jpg", by: "luc", caption: "The fastest way to move a sofa.", code: "e2wa7nqk" },
  { picture: "fern-rear.jpg", by: "harpreet", caption: "", code: "t9dz4hbp" },
];

/**
 * Combines a row with its city and its scene. The index n spaces the spots five days apart,
 * starting two days back: row 0 is 2 days old, row 1 is 7 and row 19 is 97. Rows without notes get
 * an empty string, because Spot requires the field.
 */
function makeSpot(
  now: number,
  [name, by, cityName, [north, east], scene, description, notes = ""]: Row,
  n: number,
): Spot {
  // The city supplies the centre that the row's offset is added to. For the container yard that is
  // Toronto's latitude minus 0.007 and its longitude plus 0.036. The region and country come from
  // the same place, so a row can't contradict its city.
  const { city, region, country, lat, lng } = places[cityName];
  const creatorId = memberId(by);
  const { tags, bestTime, space, access } = SCENES[scene];
  // Several rows share a scene, so the tag and time lists are copied; otherwise a change to one
  // spot's tags would show up on the others and in SCENES. The picture is shared by scene too,
  // which is why the photo's id is built from the spot's name.
  return {
    id: idOf(`spot ${name}`),
    creatorId,
    name,
    description,
    lat: lat + north,
    lng: lng + east,
    city,
    region,
    country,
    tags: [...tags],
    bestTime: [...bestTime],
    space,
    access,
    notes,
    photos: [{ id: idOf(`spot photo ${name}`), picture: `spot-${scene}.jpg`, memberId: creatorId }],
    createdAt: now - (n * 5 + 2) * 24 * HOUR,
  };
}

/**
 * Returns a list of one or none, so that the caller's flatMap can drop a row without leaving a
 * gap. What remains in seen after the destructuring (caption, code and perhaps ownerHandle) is
 * copied as it is.
 */
function makeSpotting({ cars, now }: CoreWorld, { picture, by, claimed, ...seen }: Seen, n: number): Spotting[] {
  // The year, make, model and owner come from the world's car, not from the table, so the spotting
  // can't disagree with the garage that holds it. The first car with the picture wins.
  const car = cars.find(({ pictures }) => pictures.includes(picture));
  // A picture that no car has yields no spotting instead of an error. The later rows keep their
  // ages and positions, since n is the index in SEEN and not in the result.
  if (!car) return [];
  const { year, make, model, ownerId } = car;
  // Positions step north from Toronto's centre by a hundredth of a degree per row, so row 5 lies
  // 0.05 degrees up. Ages grow by 41 hours from 30: row 0 is 30 hours old and row 5 is 235. A
  // claimed car is claimed by its own owner; for the others claimerId stays undefined.
  return [
    {
      ...seen,
      id: idOf(`spotting ${picture}`),
      spotterId: memberId(by),
      car: { year, make, model },
      pictures: [picture],
      position: { lat: places.toronto.lat + n / 100, lng: places.toronto.lng },
      claimerId: claimed && ownerId,
      createdAt: now - (n * 41 + 30) * HOUR,
    },
  ];
}

/** The entries that tag a spot, by their first picture. */
const TAGGED: Record<string, string> = {
  "harbour-front.jpg": "Container yard, Port Lands",
  "midnight-rear.jpg": "Level 7, Market Street parkade",
  "fern-rear.jpg": "Forks of the Credit lay-by",
  "slate-front.jpg": "Horseshoe Valley side road",
};

/**
 * Changes the world it is given as well as returning records, so the entries must already be in
 * place when it runs.
 */
export function spotsDemo(world: CoreWorld): SpotRecords {
  for (const entry of world.entries) {
    // Only the first picture decides the tag; a match further down an entry's list is ignored. The
    // optional access keeps an entry without pictures from throwing.
    const name = TAGGED[entry.pictures[0]?.picture ?? ""];
    // The text must equal the one makeSpot uses for its id. Renaming a spot in SPOTS without
    // changing TAGGED would leave the entry pointing at a spot that doesn't exist. The check is
    // needed because most pictures have no name here, although the Record type doesn't say so.
    if (name) entry.spotId = idOf(`spot ${name}`);
  }
  return {
    spots: SPOTS.map((row, n) => makeSpot(world.now, row, n)),
    spottings: SEEN.flatMap((seen, n) => makeSpotting(world, seen, n)),
  };
}
