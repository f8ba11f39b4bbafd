import { carId } from "../garage/garage";
import { idOf } from "../ids";
import { meetId } from "../meets/plan";
import { memberId } from "../people";
import type { CoreWorld } from "../world";
import type { MeetApplication, MeetRecap, ParticipationRecords, PhotoTag } from "./records";

const HOUR = 3_600_000;

const REVIEWS: [meet: string, author: string, rating: number, words: string][] = [
  ["Food Drive Cruise", "andre", 5, "Nobody got lost, nobody showed off, and the food bank needed a second trolley."],
  ["Food Drive Cruise", "priya", 4, "Well led. The regroup stop was too small for all of us."],
  ["Food Drive Cruise", "kwame", 5, ""],
  [
    "Last Call at the Station",
    "chidi",
    5,
    "The best light of any lot in town. I stayed two hours longer than I meant to.",
  ],
  ["Last Call at the Station", "grace", 4, "Friendly to someone who came on foot. Bring your own coffee."],
  ["Coast Run", "maeve", 5, "A relaxed pace and a proper lunch stop."],
  ["Lakeside Sunrise", "samira", 5, "Worth the alarm. Marshals at the gate and not one burnout."],
  ["Lakeside Sunrise", "gideon", 3, "Full by half past seven, and the overflow lot is gravel."],
  ["Lakeside Season Opener", "rafael", 4, "A good mix of old and new. Cold, but that is hardly their fault."],
];

const car = (name: string): PhotoTag => ({ kind: "car", carId: carId(name) });
const member = (name: string): PhotoTag => ({ kind: "member", memberId: memberId(name) });
const photo = (picture: string, ...tags: PhotoTag[]) => ({ picture, tags });

const RECAPS: [meet: string, author: string, caption: string, photos: MeetRecap["photos"]][] = [
  [
    "Food Drive Cruise",
    "samira",
    "Ten boots full of tins, and not a drop of rain. Thank you all, and @andre for sweeping.",
    [
      photo("meet-above.jpg", member("andre")),
      photo("rust-front.jpg", car("rust"), member("marit")),
      photo("dune-front.jpg", car("dune")),
    ],
  ],
  ["Food Drive Cruise", "kwame", "", [photo("harbour-tail.jpg", car("harbour")), photo("dune-wheel.jpg")]],
  [
    "Last Call at the Station",
    "marit",
    "The last night before the pumps go. We gave it a proper send-off.",
    [
      photo("meet-station.jpg"),
      photo("frost-front.jpg", car("frost"), member("chidi")),
      photo("plum-front.jpg", car("plum")),
    ],
  ],
  ["Lakeside Sunrise", "andre", "Up at five for this.", [photo("meet-coast.jpg", member("grace"))]],
];

type Applied = Pick<MeetApplication, "kind"> & Partial<MeetApplication>;

/** Applications to the Lakeshore Concours. */
const APPLICATIONS: Record<string, Applied> = {
  andre: { kind: "driver", tierName: "Display", carId: carId("plum"), message: "Fresh paint since the spring." },
  chidi: { kind: "driver", tierName: "Judged class", fee: 2500, carId: carId("frost"), status: "approved" },
  harpreet: { kind: "driver", tierName: "Display", carId: carId("dune"), status: "rejected" },
  bilal: { kind: "vendor", fee: 8000, businessName: "Redline Roasters", productDescription: "Espresso from a van." },
  rafael: { kind: "sponsor", businessName: "Brass Nut", contactEmail: "rafael@example.org", status: "approved" },
  isaac: { kind: "sponsor", businessName: "Ohmstead", message: "We could pay for the trophies." },
};

export const recapId = (meet: string, author: string) => idOf(`recap ${meet} ${author}`);

export function participationDemo({ meets, now }: CoreWorld): ParticipationRecords {
  const nightOf = (title: string) => meets.find(({ id }) => id === meetId(title))?.date ?? "";
  const dayAfter = (title: string, n: number) => Date.parse(nightOf(title)) + (38 + n) * HOUR;
  return {
    meetReviews: REVIEWS.map(([meet, author, rating, words], n) => ({
      id: idOf(`meet review ${meet} ${author}`),
      meetId: meetId(meet),
      authorId: memberId(author),
      rating,
      words,
      createdAt: dayAfter(meet, n),
    })),
    meetRecaps: RECAPS.map(([meet, author, caption, photos], n) => ({
      id: recapId(meet, author),
      meetId: meetId(meet),
      authorId: memberId(author),
      night: nightOf(meet),
      caption,
      photos: structuredClone(photos),
      visibility: "PUBLIC",
      createdAt: dayAfter(meet, n),
    })),
    meetApplications: Object.entries(APPLICATIONS).map(([name, applied], n) => ({
      id: idOf(`meet application ${name}`),
      meetId: meetId("Lakeshore Concours"),
      memberId: memberId(name),
      status: "pending",
      fee: 0,
      createdAt: now - (30 - n * 4) * HOUR,
      ...applied,
    })),
    organizerClaims: [
      {
        id: idOf("claim lakeside.mornings"),
        pageId: memberId("lakeside.mornings"),
        memberId: memberId("viktor"),
        status: "approved",
        code: "ZV-7K4M2Q",
        message: "I have run these since the first one.",
        contact: "viktor@example.org",
        createdAt: now - 2400 * HOUR,
      },
    ],
  };
}
