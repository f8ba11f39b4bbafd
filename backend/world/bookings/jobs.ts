import { idOf } from "../ids";
import { memberId } from "../people";
import type { Job } from "../world";

const DAY = 24 * 3_600_000;

const JOBS: [by: string, kind: string, title: string, words: string, budget: string, place: string, daysAgo: number][] =
  [
    [
      "marit",
      "qimo",
      "Find me an estate with a manual gearbox",
      "Any colour but silver. Rust is fine, lies are not.",
      "$9,000",
      "Ontario",
      8,
    ],
    [
      "samira",
      "detailing",
      "Interior after a noodle accident",
      "Broth, both front seats, one air vent.",
      "$200",
      "Toronto, ON",
      1,
    ],
    [
      "chidi",
      "electrical",
      "Tail light that works when it likes",
      "Only fails in tunnels, which is where I drive.",
      "$150",
      "Montréal, QC",
      6,
    ],
  ];

/** Jobs that members ask others to do. */
export const jobs = (now: number): Job[] =>
  JOBS.map(([by, kind, title, words, budget, place, ago]) => ({
    id: idOf(`job ${by} ${title}`),
    ownerId: memberId(by),
    kind,
    title,
    words,
    budget,
    place,
    status: "open",
    createdAt: now - ago * DAY,
  }));
