import { idOf } from "../ids";
import { memberId } from "../people";
import type { Thread } from "../world";

type Asked = Pick<Thread, "title" | "words" | "categoryId" | "about"> & {
  by: string;
  /** Days ago. */
  ago: number;
  picture?: string;
  /** Oldest first. */
  replies: [by: string, words: string][];
};

export const THREADS: Asked[] = [
  {
    by: "noor",
    ago: 0.6,
    categoryId: "newbie-corner",
    title: "How do you know when to shift without looking at the rev counter?",
    words: "Everybody says “listen”. I listen. It says vroom. What am I listening for?",
    replies: [
      ["tomasz", "Hum a note. When you can't hum any higher, shift."],
      ["chidi", "Around A below middle C in most four-cylinders. I'm not joking, try it with a tuner app."],
      ["noor", "It was an A. I'm telling everyone."],
    ],
  },
  {
    by: "arjun",
    ago: 1.3,
    categoryId: "maintenance-repair",
    title: "Oil change interval: I have fourteen years of data",
    words:
      "Same engine, same oil, lab tests every second change. Past 9,000 km the iron goes up a little, and past 12,000 it goes up a lot. Chart on request. Please request it.",
    replies: [
      ["isaac", "Requesting the chart."],
      ["mei", "Requesting the raw data."],
      ["oskar", "I change it when I remember. 461,000 km. Please don't put me on the chart."],
    ],
  },
  {
    by: "mei",
    ago: 4.4,
    categoryId: "track-racing",
    title: "Five brake pads, one driver, one sandwich: results",
    words:
      "All runs at 12 degrees, same fuel, same laps. Best bite: C. Best after ten laps: A. Best value by a mile: E, which squeals like a gate. I'd buy E again and wear earplugs.",
    picture: "part-brakes.jpg",
    replies: [
      ["raj", "E squeals so much that my neighbour thinks I brake for him personally."],
      ["viktor", "Did you bed them all the same way?"],
      ["mei", "Eight stops from 100, two minutes of cooling, same road. It's in column M."],
      ["tyrell", "There's a column M??"],
    ],
  },
  {
    by: "ellie",
    ago: 2.8,
    categoryId: "newbie-corner",
    title: "Inherited a car, scared to break it",
    words:
      "It's my dad's and it runs. Every time I pick up a spanner I think: what if I'm the one who ruins it? How did you all start?",
    replies: [
      ["teresa", "You can't ruin it. He already loved it, that part is done. Start with the oil."],
      ["callum", "First thing I ever fixed, I broke. Second thing I fixed was that."],
      ["ellie", "Oil is changed. I cried, then I wiped up the oil."],
    ],
  },
  {
    by: "desmond",
    ago: 6.5,
    categoryId: "general-discussion",
    title: "Unpopular opinion: dust is fine, it's your towel that scratches",
    words: "Leave it. Rinse it when it rains. Most swirls I correct were put there with love and an old T-shirt.",
    replies: [
      ["finn", "Finally, science that supports me."],
      ["andre", "My grandmother's T-shirts are very soft, thank you."],
      ["desmond", "André. No."],
    ],
  },
  {
    by: "yuki",
    ago: 3.2,
    categoryId: "technical-help",
    title: "Right-hand drive and drive-throughs: your best methods",
    words:
      "I've tried reversing in (frowned upon), a passenger (unreliable) and a grabber tool (dropped a latte). What works?",
    replies: [
      ["kenji", "Here it is fine. Move here."],
      ["marit", "Park, walk in, be admired, walk out."],
      ["lin", "Fishing net. I'm serious. Three years, no losses."],
    ],
  },
  {
    by: "tane",
    ago: 9.1,
    about: { year: 1993, make: "Mazda", model: "RX-7" },
    title: "Premix ratio for an engine that only sees minus twenty?",
    words:
      "Running 1:150 now and the plugs look like they've been to a barbecue. Anyone else daft enough to do this in Alberta?",
    replies: [
      ["tomasz", "In Winnipeg we have a word for rotary owners in winter. It's “pedestrian”."],
      ["mateo", "1:200 with a good ester oil, plugs stay tan. Warm it up properly, no throttle for five minutes."],
    ],
  },
  {
    by: "raj",
    ago: 7.6,
    about: { year: 2001, make: "Honda", model: "S2000" },
    title: "Soft top squeaks: felt, grease or acceptance?",
    words: "Only on left turns, only when someone's listening. I've felted every edge I can reach. What's left?",
    replies: [
      ["marit", "The rear bow. A strip of old wetsuit, and silence since 2019."],
      ["raj", "I now have a car that doesn't squeak and a wetsuit with one leg. Thank you."],
    ],
  },
  {
    by: "bilal",
    ago: 5.7,
    about: { year: 2017, make: "Volkswagen", model: "Golf" },
    title: "Rattle behind the dash between 2,100 and 2,300 only",
    words: "Stops when my daughter sings. Returns when she stops. I can't ask her to sing forever.",
    replies: [
      ["marcus", "It's the speaker grille clip on the left. Felt tape, ten minutes."],
      ["bilal", "It was the clip. She's a little offended."],
    ],
  },
  {
    by: "hana",
    ago: 12.3,
    categoryId: "maintenance-repair",
    title: "Your speedometer lies, and here's by how much",
    words:
      "I've tested 140 of them. Average: four percent optimistic. Worst: a delivery van at nineteen. Best: a 1961 saloon, dead on, like it was waiting for someone to ask.",
    replies: [
      ["isaac", "Which saloon? Asking for my blood pressure."],
      ["arjun", "Please tell me the 140 rows exist somewhere."],
    ],
  },
  {
    by: "grace",
    ago: 1.9,
    categoryId: "off-topic",
    title: "Photographers: how do you shoot black cars at night?",
    words:
      "I get either a black rectangle or a very nice photo of a street lamp. Tripod, 35 mm, no flash because I want to keep my friends.",
    picture: "onyx-front.jpg",
    replies: [
      ["amara", "Don't light the car, light what it reflects. Find a bright wall, put it behind you."],
      ["mei", "You may practise on mine. It holds still."],
      ["grace", "A bright wall! I've been fighting walls for years."],
    ],
  },
  {
    by: "hugo",
    ago: 15.4,
    categoryId: "general-discussion",
    title: "A walk-around takes forty seconds. Here's mine",
    words:
      "Tyres, lights, underneath, glass, then sit and breathe once. In thirty-eight years of flying and fifty of driving it found: two nails, a missing wheel nut, and a cat.",
    replies: [
      ["gideon", "Valet version: tyres, lights, glass, crumbs."],
      ["priya", "What happened to the cat?"],
      ["hugo", "She's called Wing Nut. She's asleep on my logbook."],
    ],
  },
  {
    by: "marit",
    ago: 7.2,
    categoryId: "off-topic",
    title: "How do you explain a twelfth car to your family?",
    words: "“It was cheap” has been used. “It was lonely” worked twice. I need new material by Sunday lunch.",
    replies: [
      ["kwame", "“It's furniture.”"],
      ["rosa", "Tell them it's mine. Rafael has told his family that eight times."],
      ["teresa", "Don't explain. Offer them a ride."],
    ],
  },
  {
    by: "omar",
    ago: 18.6,
    categoryId: "track-racing",
    title: "Where do you all get used tyres for drift days?",
    words: "I go through a set a night. The shop has started calling me “sir” and offering biscuits.",
    replies: [
      ["andre", "Halden's back door, Thursdays. Say I sent you. Bring the biscuits."],
      ["tyrell", "Ask the autocross people. They throw away tyres with feelings still in them."],
    ],
  },
  {
    by: "sunniva",
    ago: 2.2,
    categoryId: "events-meetups",
    title: "New in Kelowna: who drives on weekday evenings?",
    words: "I finish at four and the light's gone by five, but I have good lamps and a thermos. Slow is fine.",
    replies: [
      ["sofia", "Thursday, half past four, City Park. I bring the second blanket."],
      ["arjun", "I'm four hours away and considering it."],
    ],
  },
  {
    by: "zainab",
    ago: 10.8,
    about: { year: 2003, make: "Honda", model: "Civic" },
    title: "Four bolts left over after engine install",
    words:
      "Two look structural, one looks decorative and one has “7” on it. Photos in the build. Be honest but be kind.",
    replies: [
      ["gus", "“7” is the alternator bracket. Ask me how I know."],
      ["zainab", "How do you know?"],
      ["gus", "It's on my key ring."],
    ],
  },
  {
    by: "priya",
    ago: 20.1,
    categoryId: "build-showcase",
    title: "Electric MX-5: everything I'd do differently",
    words:
      "Buy the adapter plate, don't machine it. Mount the charger where you can reach it. Label both ends of every cable, not one. And tell your neighbours before the first test, not after.",
    replies: [
      ["viktor", "I machined that adapter plate. I stand by it."],
      ["priya", "Viktor's plate is perfect. It was the four before it."],
      ["theo", "“Label both ends” should be on a tea towel."],
    ],
  },
  {
    by: "pete",
    ago: 24.7,
    categoryId: "parts-marketplace",
    title: "Free: three tailgates, one is even straight",
    words: "GMC, brown, brown and formerly brown. You pick up. Coffee included, stories not optional.",
    replies: [
      ["molly", "I'll take the straight one. I've got an idea for a painting."],
      ["pete", "Then you're getting the stories twice."],
    ],
  },
  {
    by: "alex",
    ago: 3.9,
    categoryId: "general-discussion",
    title: "Studs or no studs: final answer, please, this time",
    words: "I've read eleven threads and now I own two sets of tyres and no opinion.",
    replies: [
      ["delphine", "Studs."],
      ["tomasz", "No studs."],
      ["maeve", "Whatever the moose has."],
      ["alex", "Thank you, this has been exactly as helpful as the other eleven."],
    ],
  },
  {
    by: "lin",
    ago: 27.5,
    categoryId: "build-showcase",
    title: "My Civic at 1:24, including the dent",
    words:
      "Scratch-built, working doors, and the dent from the IKEA parking lot is in the right place. Took longer than fixing the real one would.",
    replies: [
      ["hana", "Does the speedometer work? Be careful how you answer."],
      ["lin", "…I'll be back in a month."],
    ],
  },
  {
    by: "freya",
    ago: 30.6,
    categoryId: "technical-help",
    title: "Salt water got into the rear diff. Again.",
    words:
      "Milky oil, no noise yet. Flush twice with cheap stuff and then the good one, or is there a cleverer way that isn't “stop driving into the sea”?",
    replies: [
      ["callum", "Stop driving into the sea."],
      ["pete", "Flush, drive ten minutes, flush, drive, fill. Then raise the breather."],
      ["freya", "Breather raised. Dignity not."],
    ],
  },
  {
    by: "marcus",
    ago: 13.9,
    categoryId: "technical-help",
    title: "Alternator whine: a flowchart",
    words:
      "1. Does it change with revs? 2. Does it vanish with the phone unplugged? 3. Did you run the signal cable beside the power cable like I told you not to? If yes to 3, see 3.",
    replies: [
      ["priya", "Printed. Laminated. On the wall at Ohmstead."],
      ["omar", "I'm a 3."],
    ],
  },
  {
    by: "lucia",
    ago: 17.2,
    categoryId: "events-meetups",
    title: "Gravel roads that are also good geology (Alberta)",
    words:
      "Six loops, all under three hours, each with one stop where I'll tell you something amazing about a rock and you'll pretend to care.",
    picture: "spot-desert.jpg",
    replies: [
      ["jonas", "Loop 4 is real. I didn't pretend."],
      ["tane", "I came home with a rock. It lives on the dash."],
    ],
  },
  {
    by: "gideon",
    ago: 8.4,
    categoryId: "off-topic",
    title: "Things I've found in cars as a valet (names withheld)",
    words:
      "A live lobster. A wedding cake, top tier. Forty-one parking tickets in a ribbon. And once, in the cleanest car I ever parked, a note that said “if you're reading this, thank you for being gentle”.",
    replies: [
      ["grace", "The note!!"],
      ["samira", "The forty-one tickets were mine, I'd like them back."],
    ],
  },
  {
    by: "ana",
    ago: 21.8,
    categoryId: "maintenance-repair",
    title: "Matching old paint: bring me the fuel flap",
    words:
      "Not the code, not a photo, not “it's sort of a sad blue”. The flap. It's had the same sun as the rest and it comes off with two screws.",
    replies: [
      ["molly", "Mine really is a sad blue though."],
      ["ana", "They all are, after 1990."],
    ],
  },
];

const DAY = 24 * 3_600_000;

export const threadId = (title: string) => idOf(`thread ${title}`);

export const threads = (now: number): Thread[] =>
  THREADS.map(({ by, ago, picture, replies, ...thread }) => ({
    ...thread,
    id: threadId(thread.title),
    authorId: memberId(by),
    pictures: picture ? [picture] : [],
    createdAt: now - ago * DAY,
  }));
