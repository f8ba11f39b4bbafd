import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import type { ShopTake } from "../world";

const DAY = 24 * 3_600_000;
const READERS = ["samira", "chidi", "yuki", "grace", "noor", "finn", "hana"];

type Extras = { unnamed?: true; job?: true; helpful?: number; response?: string; photos?: string[] };
type Written = [by: string, stance: number, daysAgo: number, words: string, extras?: Extras];

/** Brass Nut is popular and Halden disputed. Quench, Cogwheel Lane and Velvet Row have no takes. */
const TAKES: Record<string, Written[]> = {
  "brass-nut": [
    [
      "marit",
      9,
      11,
      "They found the air leak that two other shops had charged me for not finding.",
      { helpful: 5, response: "It whistled. We only had to switch the radio off." },
    ],
    [
      "isaac",
      10,
      32,
      "Talked me out of a car with more filler than sill, and wouldn't take the full fee for it.",
      { job: true, helpful: 7, photos: ["shop-garage.jpg", "shop-service.jpg"] },
    ],
    ["walter", 7, 3, "Slow, in the way that bread is slow. Book three weeks ahead.", { unnamed: true, helpful: 2 }],
    ["dale", 8, 140, "Every old part came back in a labelled bag, with a note on what had killed it."],
  ],
  halden: [
    [
      "chidi",
      3,
      20,
      "Went back, and the owner redid the alignment himself. Straight ever since.",
      { job: true, response: "Thank you for the second chance." },
    ],
    ["chidi", -4, 110, "The steering wheel was off centre when I picked it up."],
    [
      "tomasz",
      -8,
      6,
      "A fresh scratch on two rims, and nobody at the desk knew anything about it.",
      { unnamed: true, helpful: 6, photos: ["shop-tyres.jpg"] },
    ],
    ["mei", 8, 15, "In and out in half an hour on the first snow day. I don't know how.", { helpful: 3 }],
    ["callum", -3, 44, "Good work, but the price on the phone was not the price on the bill.", { unnamed: true }],
    ["yuki", 0, 61, "Tyres went on, tyres stayed on. No feelings either way."],
  ],
  "amber-skin": [
    [
      "kwame",
      9,
      26,
      "Every edge tucked. I have looked for a seam with a torch.",
      { job: true, helpful: 4, photos: ["shop-wraps.jpg"] },
    ],
    ["zainab", 6, 70, "Two days late and worth both of them."],
  ],
  "pull-lab": [
    [
      "bilal",
      7,
      8,
      "They stopped the third pull when the mixture went lean. That saved my engine.",
      { job: true, helpful: 3 },
    ],
    ["viktor", -2, 37, "Reads lower than any dyno in the province. I am told that this is the point."],
  ],
  "second-lap": [["samira", 8, 19, "Room for thirty cars, and they remembered who takes oat milk.", { helpful: 1 }]],
  "north-lift": [["molly", 5, 52, "Showed me the pads and told me to come back in spring. No upselling."]],
  ohmstead: [["jonas", 10, 4, "Four months of flat batteries, solved in ninety minutes.", { helpful: 2 }]],
  "mirror-yard": [["freya", 4, 95, "He came to my driveway, and the neighbours asked if the car was new."]],
  "spring-theory": [
    ["alex", -7, 13, "A top mount left loose. I found out on the Sea to Sky.", { helpful: 4 }],
    ["kenji", 2, 80, "The corner weights were right. Getting anyone on the phone was not.", { unnamed: true }],
  ],
};

export const shopTakes = (now: number): ShopTake[] =>
  Object.entries(TAKES).flatMap(([slug, takes]) =>
    takes.map(([by, stance, ago, words, { unnamed, job, helpful = 0, response, photos = [] } = {}]) => {
      const createdAt = now - ago * DAY;
      return {
        id: idOf(`shop take ${slug} ${words}`),
        shopId: shopId(slug),
        authorId: memberId(by),
        stance,
        words,
        named: !unnamed,
        photos: photos.map((picture) => ({ picture, capturedAt: createdAt - DAY })),
        verifiedJob: job === true,
        helpfulBy: READERS.filter((reader) => reader !== by)
          .slice(0, helpful)
          .map(memberId),
        ...(response && { response: { words: response, createdAt: createdAt + DAY } }),
        createdAt,
      };
    }),
  );
