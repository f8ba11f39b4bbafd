import { memberId } from "../people";
import type { Planned } from "./plan";

const LAKESIDE = {
  type: "social",
  // Viktor's claim to the page was approved, so its meets are his.
  host: "viktor",
  hostProfileId: memberId("lakeside.mornings"),
  at: "toronto",
  day: "sunday",
  time: "07:00-10:00",
  venue: "Cherry Beach lot",
  address: "1 Cherry St",
  words: "Park facing the water and leave the engine off. The coffee van opens at seven.",
} as const;

/** Past meets of an organizer page, so that it has reviews. */
export const ORGANIZED_MEETS: Planned[] = [
  {
    ...LAKESIDE,
    title: "Lakeside Sunrise",
    summary: "Coffee while the sun comes up over the lake.",
    weeks: -5,
    picture: "meet-coast.jpg",
    going: "samira:harbour andre:plum grace priya gideon",
  },
  {
    ...LAKESIDE,
    title: "Lakeside Season Opener",
    summary: "The first morning out after the winter.",
    weeks: -9,
    picture: "spot-seafront.jpg",
    going: "rafael:midnight kwame:copper dario amara",
  },
];
